import { defer, map, type Observable, of, switchMap } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { amountDedupeKey } from '@/change/amountDedupeKey';
import { reliesOnNothing } from '@/change/basis';
import { CancelledSince, change, type Found } from '@/change/change';
import { findCreatedRecord, type SentRequest } from '@/change/recovery/findCreatedRecord';
import { saveValueBefore, valueBeforeRequest } from '@/change/recovery/valueBeforeRequest';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { availableIn } from '@/futures/account/customAsset';
import { customAssets, refreshAccountDetail } from '@/futures/account/futuresAccount';
import { refetchAccount } from '@/futures/account/livePosition';
import {
  cursorOf,
  defineRecord,
  id as idField,
  requireList,
  text,
  time,
  timeOf,
} from '@/network/answer/fields';
import { named } from '@/network/named';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { queries } from '@/network/query/queries';
import { given, hosts, question } from '@/network/request/ask';
import { AuthType } from '@/network/request/AuthType';
import { AssetAPILib, transferIdOf } from '@/wallet/balances/AssetAPILib';
import { RefreshBalancesFull } from '@/wallet/balances/fullBalance';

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
  /** The page that needs the coins is shown again. */
  onMoved?: () => void;
}

const serverName = { BOT_ACCOUNT: 'bot', TRADER_ACCOUNT: 'trader' } as const;

export interface CoinMove {
  from: TransferAccountType;
  to: TransferAccountType;
  coin: string;
  /** A decimal text. */
  amount: string;
  /** All that can leave was chosen: with positions, that moves with the prices. */
  isAll?: boolean;
}

/** By what the next press after a lost answer is known as the same. */
export const transferDedupeKeyOf = ({ from, to, coin, amount, isAll }: CoinMove) => ({
  from,
  to,
  coin,
  amount: amountDedupeKey(amount, isAll ? 'all' : undefined),
});

const pageSize = 10;

const askForRecords = (end_time: string) =>
  question(
    `${hosts().walletApiHost}/transfer_records/`,
    { limit: pageSize, ...given({ end_time }) },
    { authType: AuthType.AccessAndSpot },
  );
const hasMoved = ({ status }: { status?: unknown }) => status !== 'FAILED';

/** The next page begins behind the time at which the last one ends. What has failed has moved nothing. */
export const transferRecords = (end_time = '') =>
  askForRecords(end_time).pipe(
    map((answer) => {
      const page = requireList(answer, 'records');
      return {
        list: page.filter(hasMoved),
        page_token: page.length === pageSize ? cursorOf(page.at(-1)?.timestamp) : undefined,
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

/** What takes one transfer at a time. */
export const transferLockKey = 'transfer';

/**
 * What a request moves. Of all that can leave, a position may need a little more by now than at the tap: the rest goes. The same
 * request never takes more than before.
 */
const amountOf = async ({ from, coin, amount, isAll }: CoinMove, id: string): Promise<string> => {
  if (!isAll || from !== 'TRADER_ACCOUNT') return amount;
  const most = valueBeforeRequest(transferLockKey, id) ?? amount;
  await refetchAccount();
  const account = customAssets.read();
  const left = NumberCommonUtils.effectiveDecimal(account ? availableIn(account, coin) : Number.NaN, 8);
  const moved = Number(left) > 0 && Number(left) < Number(most) ? left : most;
  await saveValueBefore(transferLockKey, id, moved);
  return moved;
};

/** What a request has moved, on whichever page its record stands by now. */
const findMove = (
  { from, to, coin, amount }: CoinMove,
  sent: SentRequest,
  end_time = '',
): Observable<Found<ReturnType<typeof readSent>>> =>
  askForRecords(end_time).pipe(
    switchMap((answer) => {
      const page = requireList(answer, 'records');
      const found = findCreatedRecord(
        page.map(readSent),
        { ...sent, id: transferIdOf(sent.id) },
        { id: 'transfer_id', ownId: 'transfer_id', time: 'timestamp', isGiven: true },
        { coin, amount, direction: `${serverName[from]}-${serverName[to]}` },
      );
      if (found) return of(hasMoved(found) ? found : new CancelledSince(found));
      const last = page.at(-1);
      const next = page.length === pageSize ? cursorOf(last?.timestamp) : undefined;
      return next !== undefined && next !== end_time && timeOf(last?.timestamp) >= sent.since
        ? findMove({ from, to, coin, amount }, sent, next)
        : of(undefined);
    }),
  );

/** Moves a coin between the user's own accounts, once. */
export const moveCoin = (chosen: CoinMove, tell: (end: ChangeOutcome<{ amount?: string }>) => void) =>
  change({
    lockKey: transferLockKey,
    what: 'wallet.move',
    choice: chosen,
    basis: reliesOnNothing('moves the typed amount; `amountOf` lowers it if less can be moved'),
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
    tell: (end) => {
      RefreshBalancesFull();
      refreshAccountDetail();
      void queries.refresh(transfersKey);
      tell(end);
    },
  });
