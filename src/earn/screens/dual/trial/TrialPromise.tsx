/*
 * Shows what the user would earn with one product as the main figure, with the end of the term
 * below it, followed by two paragraphs of explanation, the second of which names the coin and the
 * strike price.
 */
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { investedCoinOf } from '@/earn/dual/figures';
import type { DualProduct } from '@/earn/dual/terms';
import type { TrialMoney } from '@/earn/dual/trial/trialRequests';
import { MainFigure } from '@/earn/screens/dual/MainFigure';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/** Guaranteed profit of the trial money, whichever way the price moves. The money itself goes back to the exchange. */
export const TrialPromise = ({ trialMoney, product }: { trialMoney: TrialMoney; product: DualProduct }) => {
  const { st, num, date, amountText, nameOf } = useDualTexts();
  const style = useStyle(styles);
  // The coin that comes back for the product's own side supplies both the unit and the decimals of
  // the profit.
  const { coin, decimals } = investedCoinOf(product, product.dual_type);
  // `profitRatio` is for the whole term, not for a year.
  const profit = new SafeDecimal(trialMoney.invest_amount).times(product.profitRatio);
  // With 500 lent at a ratio of 0.01, the figure is 5 and not 505, as the lent amount is not
  // added.
  return (
    <View style={style.content}>
      <MainFigure caption={st('dual_keep')} figure={amountText(profit, coin, decimals)}>
        {st('dual_ends_about', { date: date(product.expire_time) })}
      </MainFigure>
      <Text style={style.text}>{st('dual_trial_about')}</Text>
      <Text style={style.text}>
        {st('dual_trial_either', { coin: nameOf(product.base), price: num(product.strike) })}
      </Text>
    </View>
  );
};

const styles = createStyles((t) => ({
  content: { gap: 16 },
  text: { ...font.body, color: t.secondary },
}));
