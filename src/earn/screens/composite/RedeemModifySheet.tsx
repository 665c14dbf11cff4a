import { useState } from 'react';
import { Text } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { CheckBox } from '@/component/choice/CheckBox';
import { toast } from '@/component/toast/toast';
import { type PortfolioPart, limitsOf } from '@/earn/composite/parts';
import { AmountForm } from '@/earn/screens/product/AmountForm';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { localizedFieldText, parseTypedAmount } from '@/wallet/withdrawal/amount';
import { useCoinFormatters } from './useCoinFormatters';

interface Props {
  part: PortfolioPart;
  /** Amount to redeem, and whether to claim the profit, as selected before. */
  amount: string;
  withProfit: boolean;
  onConfirmed: (change: { amount: string; withProfit: boolean }) => void;
  onDone: () => void;
}

/** Changes how much of a part is redeemed, and whether its profit is claimed. The page behind the sheet sends the request. */
export default function RedeemModifySheet({ part, amount, onConfirmed, onDone, ...props }: Props) {
  const style = useStyle(styles);
  const { product, unclaimed, coupon } = part;
  const { st, formatAmount } = useCoinFormatters(product.coin);
  const [text, setText] = useState(localizedFieldText(amount));
  const [withProfit, setWithProfit] = useState(props.withProfit);
  const limits = limitsOf(part).redeem;
  const remainder = limits.max.minus(parseTypedAmount(text) ?? 0);
  const profit = new SafeDecimal(orNaN(unclaimed?.amount));
  return (
    <AmountForm
      product={product}
      title={st('fsa_composite_modify', { name: product.product_name })}
      action={(enteredAmount) => st('fsa_composite_modify_amount', { amount: enteredAmount })}
      text={text}
      onChange={setText}
      limits={limits}
      maxAmount={limits.max.toFixed()}
      hint={st('earn_invested', { amount: formatAmount(limits.max) })}
      rows={[
        { title: st('earn_redeem_rest'), value: remainder.isNegative() ? '--' : formatAmount(remainder) },
      ]}
      onSend={(enteredAmount) => {
        onConfirmed({ amount: enteredAmount, withProfit });
        toast(st('fsa.modify.success'));
        onDone();
      }}
      onDone={onDone}
    >
      {profit.greaterThan(0) && (
        <CheckBox
          // Redeeming everything always claims the profit. The page behind the sheet ensures that, whatever is sent here.
          checked={withProfit || remainder.isZero()}
          onPress={setWithProfit}
          label={st('earn_redeem_profit', { amount: formatAmount(profit) })}
        />
      )}
      {coupon && <Text style={style.note}>{st('earn_redeem_coupon')}</Text>}
    </AmountForm>
  );
}

const styles = createStyles((t) => ({
  note: { ...font.label, color: t.secondary },
}));
