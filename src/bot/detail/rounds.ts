import { map, type Observable } from 'rxjs';
import { botUrl, isNewer } from '@/trade_api/bots/botPaths';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import {
  amounts,
  type Data,
  defineRecord,
  list,
  optionalAmount,
  recordsOf,
  text,
  textOf,
} from '@/trade_api/orders/fields';
import { given, question, rawToken } from '@/trade_api/requests';

/** An order that a round has filled. */
const readOrder = defineRecord({
  id: { from: 'exchange_order_id', read: String },
  side: text(),
  price: optionalAmount('average'),
  amount: optionalAmount('filled'),
  /** What it came to, and its fee, in the quote coin. */
  ...amounts('cost', 'feeInQuote'),
  time: optionalAmount('last_trade_timestamp'),
});
export type RoundOrder = ReturnType<typeof readOrder>;

const readRound = defineRecord({
  ...amounts('round', 'startTime', 'finishTime'),
  base: { read: String },
  status: text(),
  orders: list(readOrder, 'exchange_orders'),
  /** Money that was added or taken out meanwhile. */
  ...amounts('adjustInvestment', 'adjustInvestmentAmount', 'adjustInvestmentNominalAmount'),
});

/** A martingale trades in rounds: from the first purchase of a coin to the sale of all that was bought. */
export type Round = ReturnType<typeof readRound> & { isFinished: boolean };

export interface RoundPage {
  rounds: Round[];
  nextPageToken?: string;
}

const toRound = (data: Data): Round => {
  const round = readRound(data);
  return { ...round, isFinished: round.status === 'finished' };
};

/** The rounds of a martingale on the spot market or with futures, the latest first; `base` picks one of its coins. */
export const roundsOf = (
  { id, orderType }: Pick<ExchangeOrder, 'id' | 'orderType'>,
  { pageToken, base }: { pageToken?: string; base?: string } = {},
): Observable<RoundPage> =>
  question<Data>(
    botUrl('detail', orderType, `${id}/rounds/`),
    given({ page_token: pageToken, base }),
    isNewer('detail', orderType) ? {} : rawToken,
  ).pipe(
    map((data) => ({
      rounds: recordsOf(data.results).map(toRound),
      nextPageToken: textOf(data.next_page_token),
    })),
  );
