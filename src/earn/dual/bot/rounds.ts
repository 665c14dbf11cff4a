import { map } from 'rxjs';
import { dualOrderKey } from '@/earn/dual/questions';
import { minute } from '@/network/clock/spans';
import { useQuery } from '@/network/query/useQuery';
import { BCBotApi, type DualTrade } from './autoRequests';
import { TradeCycleType } from './autoTerms';

// What a bot has done so far, as its rounds and as the money that has moved.

const { open, transferIn, transferOut } = TradeCycleType;

/** One investment of a bot: what was put in and, once it has ended, what has come back. */
export interface DualRound {
  number: number;
  start: DualTrade;
  end?: DualTrade;
}

/** The newest first, as its trades are. */
export const roundsOf = (trades: readonly DualTrade[]): DualRound[] => {
  const rounds: DualRound[] = [];
  for (const trade of trades.toReversed()) {
    const last = rounds.at(-1);
    if (trade.type === open) rounds.push({ number: trade.round ?? rounds.length + 1, start: trade });
    else if (last && !last.end && !isTransfer(trade)) last.end = trade;
  }
  return rounds.toReversed();
};

/** Money that its user has given to the bot, or has taken out of it, while it ran. */
export const isTransfer = ({ type }: DualTrade): boolean => type === transferIn || type === transferOut;

/** The trades of a bot, the newest first. Those of a running one are read anew while they are shown. */
export const useRecord = (id: string, isRunning: boolean) => {
  const { data, error, refetch } = useQuery({
    key: [...dualOrderKey, 'trades', id],
    ask: () => BCBotApi.trade(id).pipe(map(({ list }) => list)),
    pollEvery: isRunning ? minute : undefined,
  });
  return { records: data, error: error ?? undefined, refetch };
};

/** What a bot was worth from day to day, in the coin that prices are in. */
export const useWorthLine = (id: string) =>
  useQuery({ key: [...dualOrderKey, 'worth', id], ask: () => BCBotApi.worthLine(id) }).data;
