import { useBusy } from '@/change/busy';
import { mayHaveSucceeded } from '@/change/reportOutcome';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { useMaxRedemptionFee } from '@/earn/composite/useMaxRedemptionFee';
import { earnLockKey } from '@/earn/money/changeEarn';
import { invest } from '@/earn/money/invest';
import { redeem } from '@/earn/money/redeem';
import { earnKinds } from '@/earn/products/earnKinds';
import { feeText } from '@/earn/products/redemptionFees';
import { profitTimes } from '@/earn/records/profitTimes';
import { useCoinFormatters } from '@/earn/screens/composite/useCoinFormatters';
import { reportStaking } from '@/earn/screens/staking/reportStaking';
import type { EarnProduct, StakingModuleTag } from '@/earn/terms';
import { now } from '@/network/clock/now';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { useLatestProduct, useDisplayedProduct } from './useLatestProduct';

export interface MoneyToConfirm {
  tag: StakingModuleTag;
  product: EarnProduct;
  operation: 'invest' | 'redeem';
  amount: string;
  /** For redemptions: also pays out the profit so far. `profit` is its amount. */
  withProfit?: boolean;
  /** The profit that is paid out, as shown in the form. Only set with `withProfit`. */
  profit?: string;
  /** Called when the request was accepted, or may have been. */
  onConfirmed: () => void;
}

interface Props extends MoneyToConfirm {
  /** Closes the sheet. */
  onDone: () => void;
}

/** Confirms an investment or a redemption, with its fee and payout. */
export default function ConfirmMoneySheet(props: Props) {
  const { tag, operation, amount, withProfit, profit, onConfirmed, onDone } = props;
  const product = useLatestProduct(tag, props.product);
  // `product` can change right before a tap. This returns the product as the user could read it.
  const getDisplayedProduct = useDisplayedProduct(product);
  // `feeText` lists the fees of the product by time, `maxFeeText` formats the highest fee for this amount.
  const { st, num, formatAmount, maxFeeText, paybackRow } = useCoinFormatters(product.coin);
  const { year_minute: date } = useDateFormatter();
  const isBusy = useBusy(earnLockKey(product.product_id));
  const maxFee = useMaxRedemptionFee(tag, product, amount);
  const isInvestment = operation === 'invest';
  const times = profitTimes(product, now());
  // Investments only open this sheet for arbitrage products (`needsFeeConfirmation`), which can be redeemed any time for a fee.
  const rows = isInvestment
    ? [
        {
          title: st('flexible_invest_earn_issue_day1'),
          value: times?.firstProfit ? date(times.firstProfit) : undefined,
        },
        { title: st('earn_free_again'), value: st('earn_free_any_time') },
        { title: st('earn_redeem_fee'), value: feeText(product, { st, num }) },
      ]
    : [
        { title: st('earn_redeem_fee'), value: maxFee && maxFeeText(maxFee) },
        paybackRow(amount, maxFee),
        { title: st('fsa_composite_profit_too'), value: profit && formatAmount(profit) },
      ];
  const send = async () => {
    reportStaking(tag, operation);
    // `displayedProduct`: the change stops if the terms differ from those on the screen.
    const transaction = { tag, displayedProduct: getDisplayedProduct(), lines: [{ product, amount }] };
    const outcome = await (isInvestment ? invest(transaction) : redeem({ ...transaction, withProfit }));
    if (!mayHaveSucceeded(outcome)) return;
    onDone();
    onConfirmed();
  };
  return (
    <SheetFrame
      title={st(isInvestment ? 'earn_invest_amount' : 'earn_redeem_amount', { amount: formatAmount(amount) })}
      onClose={onDone}
      actions={[
        { text: st('button_cancel'), onPress: onDone },
        {
          text: st(isInvestment ? earnKinds[tag].investLabel : 'redeem'),
          loading: isBusy,
          // The user must see the fee before confirming.
          disabled: !isInvestment && !maxFee,
          onPress: () => void send(),
        },
      ]}
    >
      <ParamsList omitEmpty data={rows} />
    </SheetFrame>
  );
}
