import { useBusy } from '@/change/busy';
import { OutdatedError } from '@/change/checks';
import { mayHaveSucceeded } from '@/change/reportOutcome';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { toast } from '@/component/toast/toast';
import { earnLockKey } from '@/earn/money/changeEarn';
import { maxRedemptionFee } from '@/earn/products/redemptionFees';
import { useCoinFormatters } from '@/earn/screens/composite/useCoinFormatters';
import { useLatestProduct, useDisplayedProduct } from '@/earn/screens/product/useLatestProduct';
import { type Stake, termAt } from '@/earn/staking/stakes';
import type { EarnProduct, StakingModuleTag } from '@/earn/terms';
import { now } from '@/network/clock/now';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { redeemStake } from './redeemStake';
import { termState } from './termState';

interface Props {
  tag: StakingModuleTag;
  product: EarnProduct;
  stake: Stake;
  amount: string;
  /** Called when the redemption was accepted, or may have been. */
  onConfirmed: () => void;
  /** Closes the sheet, also without a redemption. */
  onDone: () => void;
}

/** Confirms an early redemption, which can't be undone. */
export default function EarlyRedemptionSheet({ tag, stake, amount, onConfirmed, onDone, ...props }: Props) {
  const product = useLatestProduct(tag, props.product);
  // The terms that the user saw before the tap, as `product` can change at the last moment.
  const getDisplayedProduct = useDisplayedProduct(product);
  const { st, num, coin, maxFeeText, paybackRow } = useCoinFormatters(product.coin);
  const { year_minute: date } = useDateFormatter();
  const isBusy = useBusy(earnLockKey(product.product_id));
  // The fee decreases with time, so it can be lower when the request arrives.
  const maxFee = maxRedemptionFee(product, amount, { lastInvested: stake.start, now: now() });
  const send = async () => {
    const hasNewTerm = termAt(stake, now()).end > stake.end;
    if (hasNewTerm) {
      // The displayed term has ended since the sheet opened, and the stake was renewed, or may have been. The form below this sheet
      // shows its current state.
      toast(st('change_outdated'));
      return onDone();
    }
    const outcome = await redeemStake({ tag, product: getDisplayedProduct(), stake, amount });
    const isSent = mayHaveSucceeded(outcome);
    // If the stake has changed elsewhere, the form below this sheet shows its current state.
    if (isSent || (outcome.status === 'rejected' && outcome.error instanceof OutdatedError)) onDone();
    return isSent && onConfirmed();
  };
  return (
    <SheetFrame
      title={st('earn_leave_title')}
      onClose={onDone}
      actions={[
        { text: st('earn_leave_keep'), onPress: onDone },
        { text: st('redeem'), loading: isBusy, onPress: () => void send() },
      ]}
    >
      <ParamsList
        data={[
          { title: st('earn_product_term'), value: termState(stake, { st, date }) },
          { title: st('earn_amount'), value: num(amount, { precision: 8, coin }) },
          { title: st('earn_redeem_fee'), value: maxFeeText(maxFee) },
          paybackRow(amount, maxFee),
        ]}
      />
    </SheetFrame>
  );
}
