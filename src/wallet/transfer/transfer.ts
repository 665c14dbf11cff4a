import { map, type Observable } from 'rxjs';
import { change } from '@/component/change/change';
import { findSent } from '@/component/change/findSent';
import type { End } from '@/component/change/tellEnd';
import { named } from '@/network/named';
import { queries } from '@/network/query/queries';
import { AuthType } from '@/network/request/AuthType';
import { recordsOf, textOf } from '@/trade_api/orders/fields';
import { given, hosts, question } from '@/trade_api/requests';
import { AssetAPILib, transferIdOf } from '../balances/AssetAPILib';
import { RefreshBalancesFull } from '../balances/fullBalance';
import type { TokenPage } from '../history/tokenPage';

/** The accounts that coins are moved between: that of bots and spot trading, and that of futures. */
export const TransferAccountType = named('BOT_ACCOUNT', 'TRADER_ACCOUNT');
export type TransferAccountType = keyof typeof TransferAccountType;

/** Where coins come from, and where they go. */
export const getInitTransferState = (
  from?: TransferAccountType,
): [from: TransferAccountType, to: TransferAccountType] =>
  from === 'TRADER_ACCOUNT' ? ['TRADER_ACCOUNT', 'BOT_ACCOUNT'] : ['BOT_ACCOUNT', 'TRADER_ACCOUNT'];

/** What the form for a transfer is opened with. */
export interface TransferFormProps {
  coin?: string;
  amount?: string;
  from?: TransferAccountType;
  /** The way and the coin are settled already. */
  isFixed?: boolean;
  onMoved?: () => void;
}

const serverName = { BOT_ACCOUNT: 'bot', TRADER_ACCOUNT: 'trader' } as const;

export interface CoinMove {
  from: TransferAccountType;
  to: TransferAccountType;
  coin: string;
  /** A decimal text. */
  amount: string;
}

const pageSize = 10;

/** The next page begins behind the time at which the last one ends. What has failed has moved nothing. */
export const transferRecords = (end_time = ''): Observable<TokenPage> =>
  question<{ records?: unknown }>(
    `${hosts().walletApiHost}/transfer_records/`,
    { limit: pageSize, ...given({ end_time }) },
    { authType: AuthType.AccessAndSpot },
  ).pipe(
    map(({ records }) => {
      const page = recordsOf(records);
      return {
        list: page.filter(({ status }) => status !== 'FAILED'),
        page_token: page.length === pageSize ? textOf(page.at(-1)?.timestamp) : undefined,
      };
    }),
  );

export const transfersKey = ['wallet', 'records', 'transfer'];

/** What takes one transfer at a time. */
export const transferInWork = 'transfer';

/** Moves a coin between the user's own accounts, once. */
export const moveCoin = (chosen: CoinMove, tell: (end: End) => void) =>
  change({
    thing: transferInWork,
    what: 'move',
    choice: chosen,
    steps: ({ from, to, coin, amount }, { send }) =>
      send(
        (id) =>
          AssetAPILib.transfer(
            { from_account_type: serverName[from], target_account_type: serverName[to], coin, amount },
            id,
          ),
        (sent) =>
          transferRecords().pipe(
            map(({ list }) =>
              findSent(
                recordsOf(list),
                { ...sent, id: transferIdOf(sent.id) },
                { id: 'transfer_id', ownId: 'transfer_id', time: 'timestamp' },
                { coin, amount, direction: `${serverName[from]}-${serverName[to]}` },
              ),
            ),
            map((found) => found && { transfer_id: sent.id }),
          ),
      ),
    tell: (end) => {
      RefreshBalancesFull();
      void queries.refresh(transfersKey);
      tell(end);
    },
  });
