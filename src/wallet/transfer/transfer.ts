import { defer, map, type Observable, of, switchMap } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { amountDedupeKey } from '@/change/amountDedupeKey';
import { CancelledSince, change, type SearchResult } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { findCreatedRecord, type SentRequest } from '@/change/recovery/findCreatedRecord';
import { saveValueBefore, valueBeforeRequest } from '@/change/recovery/valueBeforeRequest';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { availableBalanceIn } from '@/futures/account/customAsset';
import { customAssets, refreshAccountDetail } from '@/futures/account/futuresAccount';
import { refetchAccount } from '@/futures/account/livePosition';
import {
  defineRecord,
  id as idField,
  requireList,
  text,
  time,
  toPageCursor,
  toTimestamp,
} from '@/network/answer/fields';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { queries } from '@/network/query/queries';
import { AuthType } from '@/network/request/AuthType';
import { hosts, omitEmptyFields, sendQuery } from '@/network/request/requests';
import { stringEnum } from '@/network/stringEnum';
import { AssetAPILib, transferIdOf } from '@/wallet/balances/AssetAPILib';
import { RefreshBalancesFull } from '@/wallet/balances/fullBalance';

/** Accounts for transfers: one for bots and spot trading, the other for futures. */
export const TransferAccountType = stringEnum('BOT_ACCOUNT', 'TRADER_ACCOUNT');
export type TransferAccountType = keyof typeof TransferAccountType;

/** Source and target account. */
export const getInitTransferState = (
  from?: TransferAccountType,
): [from: TransferAccountType, to: TransferAccountType] =>
  from === 'TRADER_ACCOUNT' ? ['TRADER_ACCOUNT', 'BOT_ACCOUNT'] : ['BOT_ACCOUNT', 'TRADER_ACCOUNT'];

/** Initial values of the transfer form. */
export interface TransferFormProps {
  coin?: string;
  amount?: string;
  from?: TransferAccountType;
  /** Accounts and coin can't be changed. */
  isFixed?: boolean;
  /** Called after the transfer, when the page that needs the coins is visible again. */
  onMoved?: () => void;
}

const serverName = { BOT_ACCOUNT: 'bot', TRADER_ACCOUNT: 'trader' } as const;

export interface CoinMove {
  from: TransferAccountType;
  to: TransferAccountType;
  coin: string;
  /** Decimal text. */
  amount: string;
  /** The user chose the whole available balance, which changes with the prices while positions are open. */
  isAll?: boolean;
}

/** Identifies a retry of the same transfer. */
export const transferDedupeKeyOf = ({ from, to, coin, amount, isAll }: CoinMove) => ({
  from,
  to,
  coin,
  amount: amountDedupeKey(amount, isAll ? 'all' : undefined),
});

const pageSize = 10;

const requestRecords = (end_time: string) =>
  sendQuery(
    `${hosts().walletApiHost}/transfer_records/`,
    { limit: pageSize, ...omitEmptyFields({ end_time }) },
    { authType: AuthType.AccessAndSpot },
  );
const hasMoved = ({ status }: { status?: unknown }) => status !== 'FAILED';

/** Records before `end_time`, which is also the token of the next page. Failed transfers are omitted. */
export const transferRecords = (end_time = '') =>
  requestRecords(end_time).pipe(
    map((answer) => {
      const page = requireList(answer, 'records');
      return {
        list: page.filter(hasMoved),
        page_token: page.length === pageSize ? toPageCursor(page.at(-1)?.timestamp) : undefined,
      };
    }),
  );

const readSent = defineRecord({
  transfer_id: idField(),
  timestamp: time(),
  coin: text(),
  amount: text(),
  direction: text(),
  status: text(),
});

export const transfersKey = ['wallet', 'records', 'transfer'];

/** Only one transfer runs at a time. */
export const transferLockKey = 'transfer';

/**
 * Amount to transfer. For the whole available balance, this may be less than at the tap, if positions need more margin since.
 * Retries of a request never transfer more than the first attempt.
 */
const amountOf = async ({ from, coin, amount, isAll }: CoinMove, id: string): Promise<string> => {
  if (!isAll || from !== 'TRADER_ACCOUNT') return amount;
  const maxAmount = valueBeforeRequest(transferLockKey, id) ?? amount;
  await refetchAccount();
  const account = customAssets.read();
  const left = NumberCommonUtils.effectiveDecimal(
    account ? availableBalanceIn(account, coin) : Number.NaN,
    8,
  );
  const moved = Number(left) > 0 && Number(left) < Number(maxAmount) ? left : maxAmount;
  await saveValueBefore(transferLockKey, id, moved);
  return moved;
};

/** Finds the record of a request, on any page. */
const findMove = (
  { from, to, coin, amount }: CoinMove,
  sent: SentRequest,
  end_time = '',
): Observable<SearchResult<ReturnType<typeof readSent>>> =>
  requestRecords(end_time).pipe(
    switchMap((answer) => {
      const page = requireList(answer, 'records');
      const found = findCreatedRecord(
        page.map(readSent),
        { ...sent, id: transferIdOf(sent.id) },
        { id: 'transfer_id', ownId: 'transfer_id', time: 'timestamp', isRequestIdOnly: true },
        { coin, amount, direction: `${serverName[from]}-${serverName[to]}` },
      );
      if (found) return of(hasMoved(found) ? found : new CancelledSince(found));
      const last = page.at(-1);
      const next = page.length === pageSize ? toPageCursor(last?.timestamp) : undefined;
      return next !== undefined && next !== end_time && toTimestamp(last?.timestamp) >= sent.since
        ? findMove({ from, to, coin, amount }, sent, next)
        : of(undefined);
    }),
  );

/** Transfers a coin between the user's accounts. */
export const moveCoin = (chosen: CoinMove, tell: (outcome: ChangeOutcome<{ amount?: string }>) => void) =>
  change({
    lockKey: transferLockKey,
    kind: 'wallet.move',
    choice: chosen,
    precondition: noPrecondition('moves the typed amount; `amountOf` lowers it if less can be moved'),
    dedupeBy: transferDedupeKeyOf,
    steps: async (move, { send }) => {
      const { from, to, coin } = move;
      const way = { from_account_type: serverName[from], target_account_type: serverName[to], coin };
      const record = await send(
        (id) =>
          defer(() => amountOf(move, id)).pipe(
            switchMap((amount) =>
              AssetAPILib.transfer({ ...way, amount }, id).pipe(
                map((answer) => ({ ...readSent(answer), amount })),
              ),
            ),
          ),
        (sent) =>
          findMove({ ...move, amount: valueBeforeRequest(transferLockKey, sent.id) ?? move.amount }, sent),
        { createsRecord: true },
      );
      if (!hasMoved(record)) throw new Error($st('transfer_failed'));
      return record;
    },
    onOutcome: (outcome) => {
      RefreshBalancesFull();
      refreshAccountDetail();
      void queries.refresh(transfersKey);
      tell(outcome);
    },
  });
