import type { ComponentProps } from 'react';
import type { CreateBotParams } from '@/bot/create/createParams';
import { IsBalanceUnknown } from '@/bot/screens/create/pieces/InvestField';
import { useFunds } from '@/bot/screens/create/useFunds';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { investedIn } from './hedgeRequest';
import { LegSheet } from './LegSheet';

interface Props extends Omit<ComponentProps<typeof LegSheet>, 'available'> {
  /** The leading bot that gives the money. */
  leading?: CreateBotParams['copyBot'];
}

/** The sheet of one grid, with what is left for it: also where that comes to be known while it is open. */
export const FundedLeg = ({ leading, ...props }: Props) => {
  const { side, hedge, symbol, isAppended = false } = props;
  const { funds, isBalanceUnknown } = useFunds(symbol, leading);
  // What a running bot has left the account long ago.
  const taken = isAppended ? 0 : investedIn(hedge, side);
  const left = funds && SafeDecimal.max(0, new SafeDecimal(funds.quote).minus(taken));
  return (
    <IsBalanceUnknown value={isBalanceUnknown}>
      <LegSheet {...props} available={left?.toFixed()} />
    </IsBalanceUnknown>
  );
};
