import { map } from 'rxjs';
import { dualOrderKey } from '@/earn/dual/dualQueries';
import { minute } from '@/network/clock/spans';
import { useQuery } from '@/network/query/useQuery';
import { BCBotApi, type DualTrade } from './autoRequests';
import { TradeCycleType } from './autoTerms';

const { open, transferIn, transferOut } = TradeCycleType;

/** One investment of a bot: its start and, after it has ended, its payout. */
export interface DualRound {
  number: number;
  start: DualTrade;
  end?: DualTrade;
}

/** Groups trades into rounds. The trades must be sorted newest first, and so are the returned rounds. */
export const roundsOf = (trades: readonly DualTrade[]): DualRound[] => {
  const rounds: DualRound[] = [];
  for (const trade of trades.toReversed()) {
    const last = rounds.at(-1);
    if (trade.type === open) rounds.push({ number: trade.round ?? rounds.length + 1, start: trade });
    // Except for transfers, any other type ends the round: the investment was settled, revoked or redeemed.
    else if (last && !last.end && !isTransfer(trade)) last.end = trade;
  }
  return rounds.toReversed();
};

/** Whether the user transferred money into or out of the running bot. */
export const isTransfer = ({ type }: DualTrade): boolean => type === transferIn || type === transferOut;

/** The trades of a bot, newest first, polled while it is running. */
export const useRecord = (id: string, isRunning: boolean) => {
  const { data, error, refetch } = useQuery({
    key: [...dualOrderKey, 'trades', id],
    queryFn: () => BCBotApi.trade(id).pipe(map(({ list }) => list)),
    refetchInterval: isRunning ? minute : undefined,
  });
  return { records: data, error: error ?? undefined, refetch };
};

/** Daily value of a bot, in the quote coin. */
export const useDailyValues = (id: string) =>
  useQuery({ key: [...dualOrderKey, 'worth', id], queryFn: () => BCBotApi.worthLine(id) }).data;
