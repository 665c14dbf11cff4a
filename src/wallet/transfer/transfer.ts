import { defer, map, type Observable, switchMap } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { amountDedupeKey } from '@/change/amountDedupeKey';
import { CancelledSince, change, type SearchResult } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { findCreatedRecord, type SentRequest } from '@/change/recovery/findCreatedRecord';
import { readRequestValue, saveRequestValue } from '@/change/recovery/requestValues';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { availableBalanceIn } from '@/futures/account/customAsset';
import { customAssets, refreshAccountDetail } from '@/futures/account/futuresAccount';
import { refetchAccount } from '@/futures/account/livePosition';
import { trialBalanceKey } from '@/futures/trialFund/trialBalance';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { rowsSince } from '@/network/query/pagesUntil';
import { queries } from '@/network/query/queries';
import { stringEnum } from '@/network/stringEnum';
import { AssetAPILib, transferIdOf } from '@/wallet/balances/AssetAPILib';
import { RefreshBalancesFull } from '@/wallet/balances/fullBalance';
import { isAccepted, readTransferRecord, requestRecords, transfersKey } from './transferRecords';

// Transfers of coins between the user's accounts.

/** Accounts for transfers: one for bots and spot trading, the other for futures. */
export const TransferAccountType = stringEnum('BOT_ACCOUNT', 'TRADER_ACCOUNT');
export type TransferAccountType = keyof typeof TransferAccountType;

/** Accounts that a new transfer form selects. Without `from`, coins go from the bot account to the futures account. */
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
  onTransferred?: () => void;
}

/** Account names in requests. Records contain two of them as the direction: "bot-trader". */
const serverName = { BOT_ACCOUNT: 'bot', TRADER_ACCOUNT: 'trader' } as const;

export interface CoinTransfer {
  from: TransferAccountType;
  to: TransferAccountType;
  coin: string;
  /** Decimal text. */
  amount: string;
  /** The user chose the whole available balance, which changes with the prices while positions are open. */
  isAll?: boolean;
}

/** Identifies a retry of the same transfer. */
export const transferDedupeKeyOf = ({ from, to, coin, amount, isAll }: CoinTransfer) => ({
  from,
  to,
  coin,
  amount: amountDedupeKey(amount, isAll ? 'all' : undefined),
});

/** Only one transfer runs at a time. */
export const transferLockKey = 'transfer';

/** Amount that the last attempt of a request has sent. `undefined` before the first one, and for fixed amounts. */
const lastAmountOf = (requestId: string): string | undefined => readRequestValue(transferLockKey, requestId);

/**
 * Amount to transfer. If the user transfers the whole available balance of the futures account (`isAll`), it is read again right
 * before the request: open positions may need more margin than at the tap. A retry never transfers more than the last attempt.
 */
const amountOf = async ({ from, coin, amount, isAll }: CoinTransfer, requestId: string): Promise<string> => {
  if (!isAll || from !== 'TRADER_ACCOUNT') return amount;
  const maxAmount = lastAmountOf(requestId) ?? amount;
  await refetchAccount();
  const account = customAssets.read();
  const availableAmount = NumberCommonUtils.effectiveDecimal(
    account ? availableBalanceIn(account, coin) : Number.NaN,
    8,
  );
  // If nothing is available, or the balance is unknown, the amount isn't lowered, and the server decides.
  const isLessAvailable = Number(availableAmount) > 0 && Number(availableAmount) < Number(maxAmount);
  const amountToSend = isLessAvailable ? availableAmount : maxAmount;
  await saveRequestValue(transferLockKey, requestId, amountToSend);
  return amountToSend;
};

/** Finds the record of a request after a lost response. */
const findTransfer = (
  { from, to, coin, amount }: CoinTransfer,
  sentRequest: SentRequest,
): Observable<SearchResult<ReturnType<typeof readTransferRecord>>> =>
  rowsSince(requestRecords, 'timestamp', sentRequest.since).pipe(
    map((records) => {
      const createdTransfer = findCreatedRecord(
        records,
        { ...sentRequest, id: transferIdOf(sentRequest.id) },
        // Transfer records have no id of their own, only that of the request.
        { id: 'transfer_id', requestId: 'transfer_id', time: 'timestamp', isRequestIdOnly: true },
        { coin, amount, direction: `${serverName[from]}-${serverName[to]}` },
      );
      // A failed transfer counts as cancelled, so that repeating it sends a new request.
      return createdTransfer && !isAccepted(createdTransfer)
        ? new CancelledSince(createdTransfer)
        : createdTransfer;
    }),
  );

/** Transfers a coin between the user's accounts. */
export const transferCoin = (
  requestedTransfer: CoinTransfer,
  notify: (outcome: ChangeOutcome<{ amount?: string; status?: string }>) => void,
) =>
  change({
    lockKey: transferLockKey,
    kind: 'wallet.move',
    choice: requestedTransfer,
    precondition: noPrecondition('moves the typed amount; `amountOf` lowers it if less can be moved'),
    dedupeBy: transferDedupeKeyOf,
    steps: async (transfer, { send }) => {
      const { from, to, coin } = transfer;
      const accounts = { from_account_type: serverName[from], target_account_type: serverName[to], coin };
      const record = await send(
        (id) =>
          defer(() => amountOf(transfer, id)).pipe(
            switchMap((amount) =>
              AssetAPILib.transfer({ ...accounts, amount }, id).pipe(
                map((response) => ({ ...readTransferRecord(response), amount })),
              ),
            ),
          ),
        (sentRequest) =>
          findTransfer({ ...transfer, amount: lastAmountOf(sentRequest.id) ?? transfer.amount }, sentRequest),
        { createsRecord: true },
      );
      if (!isAccepted(record)) throw new Error($st('transfer_failed'));
      return record;
    },
    onOutcome: (outcome) => {
      RefreshBalancesFull();
      refreshAccountDetail();
      void queries.refresh(trialBalanceKey);
      void queries.refresh(transfersKey);
      notify(outcome);
    },
  });
