import { concat, defer, EMPTY, map, of, switchMap, tap } from 'rxjs';
import { openUserStore } from '@/change/recovery/openUserStore';
import { day } from '@/network/clock/spans';
import { pagesUntil } from '@/network/query/pagesUntil';
import type { HistoryRecord } from './records/ownWallet';
import { WalletAccountService } from './requests';

interface EarlierAddresses {
  /** Earliest first, each once. */
  addresses: string[];
  /** Time of the latest transaction, in milliseconds. The next request only loads later ones. */
  time: number;
}

/** New transactions can have a time up to this much earlier than known ones. */
const maxDelay = day;

/** The other side of a transfer. Undefined for an amount of 0, as attackers can add such transfers to the user's history. */
const otherAddressOf = ({ transfer_in, transfer_out }: HistoryRecord): string | undefined => {
  if (Number(transfer_out?.amount) > 0) return transfer_out?.to_address;
  return Number(transfer_in?.amount) > 0 ? transfer_in?.from_address : undefined;
};

const addTransactions = (
  stored: EarlierAddresses | undefined,
  rows: readonly HistoryRecord[],
): EarlierAddresses => {
  const found = rows.toReversed().flatMap((row) => otherAddressOf(row) || []);
  const times = rows.map(({ create_time }) => create_time).filter(Number.isFinite);
  return {
    addresses: [...new Set([...(stored?.addresses ?? []), ...found])],
    time: Math.max(stored?.time ?? 0, ...times),
  };
};

const openStore = () => openUserStore<EarlierAddresses>('onchain/addresses');

/**
 * Addresses that have sent tokens to the user's wallet or received some from it, latest first. The page for sending tokens warns of
 * a recipient whose address only looks like one of them, as attackers create such addresses.
 *
 * They are stored on the device, as loading them from the history can take long: attackers can fill many of its pages with small
 * transfers.
 */
export const earlierAddresses = {
  key: ['onchain', 'earlier addresses'],
  queryFn: () =>
    defer(openStore).pipe(
      switchMap(({ stored, save }) => {
        // Older pages were loaded before, so their addresses are stored.
        const isLastNewPage = (rows: readonly HistoryRecord[]) =>
          stored !== undefined && Number(rows.at(-1)?.create_time) < stored.time - maxDelay;
        const latest = pagesUntil(WalletAccountService.getAssetHistoryList().queryFn, isLastNewPage).pipe(
          map((rows) => addTransactions(stored, rows)),
          tap(save),
        );
        return concat(stored ? of(stored) : EMPTY, latest);
      }),
      map(({ addresses }) => addresses.toReversed()),
    ),
};
