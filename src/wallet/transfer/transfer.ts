import { map } from 'rxjs';
import { change } from '@/component/change/change';
import type { End } from '@/component/change/tellEnd';
import { named } from '@/network/named';
import { queries } from '@/network/query/queries';
import { recordsOf } from '@/trade_api/orders/fields';
import { AssetAPILib } from '../balances/AssetAPILib';
import { RefreshBalancesFull } from '../balances/fullBalance';
import { queryCoinJournal } from '../journal/journalRequests';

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

/** The journal of the bot account holds them: what has gone from it has come to the futures account. */
export const transferRecords = (page_token = '') =>
  queryCoinJournal({ biz_type: 'transfer', limit: 50, page_token });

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
        (id) =>
          transferRecords().pipe(
            map(({ list }) => recordsOf(list).find(({ related_id }) => related_id === id)),
            map((found) => found && { transfer_id: id }),
          ),
      ),
    tell: (end) => {
      RefreshBalancesFull();
      void queries.refresh(transfersKey);
      tell(end);
    },
  });
