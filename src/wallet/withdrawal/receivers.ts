/*
 * Remembers on this device who received an internal transfer, in one object keyed by record id.
 * `saveReceiver` writes an entry and then refreshes the query `storedReceivers`, which reads them
 * all.
 */
import { defer, map } from 'rxjs';
import { openUserStore } from '@/change/recovery/openUserStore';
import { Log } from '@/network/log/Log';
import { queries } from '@/network/query/queries';
import type { InternalAccount } from './withdrawal';

export type Receiver = Pick<InternalAccount, 'uid' | 'nickname'>;

const openReceivers = () => openUserStore<Partial<Record<string, Receiver>>>('wallet/receivers');

/** Receivers of internal transfers by the id of the record, which only contains their address. Stored on this device. */
export const storedReceivers = {
  key: ['wallet', 'receivers'],
  // `defer` opens the store again for each subscription, so a refresh reads what was just saved.
  queryFn: () => defer(openReceivers).pipe(map(({ stored = {} }) => stored)),
};

export const saveReceiver = async (recordId: string, { uid, nickname }: Receiver) => {
  try {
    const { stored, save } = await openReceivers();
    // Copies the other entries, as `save` gets the whole object. The same id replaces its entry.
    save({ ...stored, [recordId]: { uid, nickname } });
    await queries.refresh(storedReceivers.key);
  } catch (error) {
    // Only logged: the returned promise still resolves.
    Log.e('wallet', 'The receiver could not be stored', error);
  }
};

export const receiverText = ({ uid, nickname }: Receiver) => `${nickname} (${uid})`;
