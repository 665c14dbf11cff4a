import type { ComponentProps } from 'react';
import type { CreateBotParams } from '@/bot/create/createParams';
import { IsBalanceUnknown } from '@/bot/screens/create/pieces/InvestField';
import { useFunds } from '@/bot/screens/create/useFunds';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { investedIn } from './hedgeRequest';
import { LegSheet } from './LegSheet';

interface Props extends Omit<ComponentProps<typeof LegSheet>, 'available'> {
  /** The lead bot that provides the money. */
  leading?: CreateBotParams['copyBot'];
}

/** Sheet to edit one grid of a hedge, with the available balance, which updates while the sheet is open. */
export const FundedLeg = ({ leading, ...props }: Props) => {
  const { side, hedge, symbol, isAppended = false } = props;
  const { funds, isBalanceUnknown } = useFunds(symbol, leading);
  // The investment of a running bot isn't part of the balance anymore.
  const reserved = isAppended ? 0 : investedIn(hedge, side);
  const remaining = funds && SafeDecimal.max(0, new SafeDecimal(funds.quote).minus(reserved));
  return (
    <IsBalanceUnknown value={isBalanceUnknown}>
      <LegSheet {...props} available={remaining?.toFixed()} />
    </IsBalanceUnknown>
  );
};
