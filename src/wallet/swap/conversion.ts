import { map, type Observable } from 'rxjs';
import { change } from '@/component/change/change';
import { findSent, type Sent } from '@/component/change/findSent';
import type { End } from '@/component/change/tellEnd';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { AuthType } from '@/network/request/AuthType';
import { type Data, recordsOf, textOf } from '@/trade_api/orders/fields';
import { hosts, question, sendChange } from '@/trade_api/requests';
import { RefreshBalancesFull } from '../balances/fullBalance';
import type { TokenPage } from '../history/tokenPage';

const token = { authType: AuthType.AccessAndSpot };
const service = () => `${hosts().balanceApiHostV2}/convert`;

/** What takes one conversion at a time. */
export const conversionInWork = 'conversion';

export interface Conversion {
  from: string;
  to: string;
  /** How much of `from`, as a decimal text. */
  amount: string;
  /** What the user has been promised at least: for less, nothing is converted. */
  least: string;
}

/** What the form for a conversion is opened with. */
export interface SwapFormProps {
  symbol: ExchangeSymbol;
  /** Buying gives the quote coin for the base coin. */
  side: 'buy' | 'sell';
  /** Gets how much has come. */
  onSwapped?: (received: string) => void;
}

/** What a conversion would give now. */
export const conversionQuote = ({ from, to, amount }: Omit<Conversion, 'least'>) => ({
  key: ['wallet', 'swap', 'quote', from, to, amount],
  ask: () =>
    question<Data>(`${service()}/quote`, { from, to, amount }, token).pipe(
      map(({ received, fee_rate }) => ({ received: textOf(received) ?? '0', feeRate: textOf(fee_rate) })),
    ),
});

/** Prices move between the look and the tap: so much less is still what the user wants. */
const tolerance = 0.005;
export const leastOf = (received: string): string =>
  new SafeDecimal(received)
    .times(1 - tolerance)
    .toDecimalPlaces(8)
    .toFixed();

export const conversionRecords = (page_token = '') =>
  question<TokenPage>(`${service()}/records`, { page_token }, token);

type Wanted = Pick<Conversion, 'from' | 'to'> & Partial<Conversion>;

/** What a request has brought, all coins together; nothing where there is no record of it. */
const findConversion = (wanted: readonly Wanted[], sent: Sent) =>
  conversionRecords().pipe(
    map(({ list }) =>
      wanted
        .map(({ from, to, amount }) =>
          findSent(
            recordsOf(list).filter(({ from_coin }) => from_coin === from),
            sent,
            { id: 'id', ownId: 'client_order_id', time: 'time' },
            { to_coin: to, from_amount: amount },
          ),
        )
        .filter((row) => row !== undefined),
    ),
    map((rows) =>
      rows.length
        ? rows.reduce((sum, { to_amount }) => sum.plus(textOf(to_amount) ?? 0), new SafeDecimal(0)).toFixed()
        : undefined,
    ),
  );

const send = (path: string, data: object, id: string) =>
  sendChange<Data>(`${service()}${path}`, { ...data, client_order_id: id }, { ...token, once: id }).pipe(
    map(({ received }) => textOf(received) ?? '0'),
  );

const convertOnce = <Choice extends object>(
  path: string,
  choice: Choice,
  wanted: readonly Wanted[],
  tell: (end: End<string>) => void,
  confirm?: Observable<boolean>,
) =>
  change({
    thing: conversionInWork,
    what: `convert${path}`,
    choice,
    // What is promised moves with the market.
    sameBy: (chosen) => ({ ...chosen, least: undefined }),
    steps: async (chosen, tools) => {
      if (confirm) await tools.ask(confirm);
      return tools.send(
        (id) => send(path, chosen, id),
        (sent) => findConversion(wanted, sent),
      );
    },
    tell: (end) => {
      RefreshBalancesFull();
      void queries.refresh(['wallet', 'swap', 'small']);
      void queries.refresh(['wallet', 'records', 'conversion']);
      tell(end);
    },
  });

/** Turns a coin into another one, once. It ends with what has come of it. */
export const convertCoin = (chosen: Conversion, tell: (end: End<string>) => void) =>
  convertOnce('/', chosen, [chosen], tell);

/** All that there is of a coin, where that is little. */
export const smallBalances = (target: string) => ({
  key: ['wallet', 'swap', 'small', target],
  ask: () =>
    question<{ list?: unknown }>(`${service()}/small_balances`, { target }, token).pipe(
      map(({ list }) =>
        recordsOf(list).map(({ coin, amount, received }) => ({
          coin: String(coin),
          amount: textOf(amount) ?? '0',
          received: textOf(received) ?? '0',
        })),
      ),
    ),
});

/** Turns all that there is of some coins into one coin, once the user has confirmed it. */
export const convertSmallBalances = (
  chosen: { coins: string[]; target: string },
  confirm: Observable<boolean>,
  tell: (end: End<string>) => void,
) => {
  const { coins, target: to } = chosen;
  const wanted = coins.map((from) => ({ from, to }));
  return convertOnce('/small_balances', chosen, wanted, tell, confirm);
};
