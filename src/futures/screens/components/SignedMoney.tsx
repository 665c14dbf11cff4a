import { useNum } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import { CurrencyText } from '@/component/text/CurrencyText';
import { getDisplayCurrency } from '@/futures/account/hiddenDemoMode';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';
import { gainFormat } from '@/network/number/moneyFormat';

interface Props {
  amount: string;
  coin: string;
  /** Decimals. By default they depend on the size of the amount. */
  precision?: number;
}

/** An incoming or outgoing amount with its sign. */
export const SignedMoney = ({ amount, coin, precision }: Props) => {
  const num = useNum();
  const style = useStyle(styles);
  const format = gainFormat(amount, getFuturesCoinPrecision(coin));
  // Unknown amounts (NaN) have no color.
  const isIncoming = Number(amount) >= 0;
  const isOutgoing = Number(amount) < 0;
  return (
    <CurrencyText
      text={num(amount, precision === undefined ? format : { ...format, precision, pad: false })}
      currency={getDisplayCurrency(coin)}
      textStyle={[isIncoming && style.incoming, isOutgoing && style.outgoing]}
    />
  );
};

const styles = createStyles((t) => ({
  incoming: { color: t.increase },
  outgoing: { color: t.decrease },
}));
