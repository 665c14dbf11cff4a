/*
 * Formats an amount with its sign and currency, and colours it by whether it is below zero.
 */
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import { CurrencyText } from '@/component/text/CurrencyText';
import { getFuturesCoinPrecision } from '@/market/catalogue/getFuturesCoinPrecision';
import { getPnlPrecision } from '@/market/depth/pnlPrecision';
import { getDisplayCurrency } from '../../account/hiddenDemoMode';

/** Money that came, or went. */
export const SignedMoney = ({ amount, coin }: { amount: string; coin: string }) => {
  const { $num } = useTranslators();
  const style = useStyle(styles);
  // Follows the amount as well as the coin, so two amounts of one coin may show different numbers
  // of decimals.
  const precision = getPnlPrecision(amount, getFuturesCoinPrecision(coin));
  // Only an amount below zero takes the falling colour. '0' fails that comparison and so takes the
  // rising one, as does text that isn't a number.
  return (
    <CurrencyText
      text={$num(amount, { precision, rounding: 'floor', sign: 'always' })}
      currency={getDisplayCurrency(coin)}
      textStyle={Number(amount) < 0 ? style.fall : style.rise}
    />
  );
};

const styles = createStyles((t) => ({
  rise: { color: t.increase },
  fall: { color: t.decrease },
}));
