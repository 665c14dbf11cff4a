// Simulates the saved addresses of a user.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import { oncePerWorld } from '../../core/oncePerWorld';
import type { World } from '../../core/service';
import type { JsonObject } from '../../market/wire';
import { chainCoinOf } from '../chainCoins';

/**
 * Keeps an address book in memory for each user of a world. `addressBookOf` creates it on first
 * use, and adding, finding and deleting all go through it. Callers receive the stored objects, so
 * they can change trust flags directly, and withdrawals read the same flags.
 */
interface SavedAddress {
  address_id: string;
  /** Coin and blockchain, such as "AVAX_AVAX". */
  code: string;
  coin: string;
  protocol: string;
  address: string;
  memo: string;
  /** Name that the user has given it. */
  tag: string;
  /** Trusted by the user: see `is_white_list_on`. */
  is_white: boolean;
  create_time: number;
}
interface AddressBook {
  /** Withdrawals are only possible to trusted addresses. */
  is_white_list_on: boolean;
  list: SavedAddress[];
}

const maxTagLength = 100;
const booksIn = oncePerWorld(() => new Map<string, AddressBook>());
export const addressBookOf = (world: World, userId: string): AddressBook => {
  // A new book is stored at once, even while empty. Otherwise, changes that callers make to the
  // returned object would be lost.
  const book = booksIn(world).get(userId) ?? { is_white_list_on: false, list: [] };
  booksIn(world).set(userId, book);
  return book;
};

export const addAddress = (world: World, userId: string, item: JsonObject): SavedAddress => {
  const { list } = addressBookOf(world, userId);
  const entry = chainCoinOf(item.code);
  const [address, memo, tag] = [item.address, item.memo, item.tag].map((text) => String(text ?? '').trim());
  // An unknown coin shares the error of a malformed address. It is tested first because the
  // pattern comes from the coin's chain.
  if (!entry || !address || !new RegExp(entry.chain.pattern).test(address))
    throw new RejectedRequestError(-3010, 'TAPI_WALLET_ADDRESS_INVALID');
  if (!tag || tag.length > maxTagLength)
    throw new RejectedRequestError(-3011, 'TAPI_WALLET_ADDRESS_TAG_INVALID');
  // Coin code, address and memo together identify an entry. The same address with another memo is
  // accepted, and a different `tag` alone doesn't make it new.
  if (
    list.some(
      (candidate) =>
        candidate.code === entry.code && candidate.address === address && candidate.memo === memo,
    )
  )
    throw new RejectedRequestError(-3012, 'TAPI_WALLET_ADDRESS_EXIST');
  // The id joins the clock's time and the list's length: at 5000 with two saved entries, it is
  // "50002".
  const savedEntry = {
    address_id: String(world.clock.now()) + String(list.length),
    code: entry.code,
    coin: entry.coin,
    protocol: entry.chain.name,
    address,
    memo: memo ?? '',
    tag,
    is_white: item.is_white === true,
    create_time: world.clock.now(),
  };
  list.unshift(savedEntry);
  return savedEntry;
};

export const savedAddress = (world: World, userId: string, id: unknown): SavedAddress => {
  const savedEntry = addressBookOf(world, userId).list.find(({ address_id }) => address_id === String(id));
  if (!savedEntry) throw new RejectedRequestError(-3001, 'TAPI_WALLET_RECORD_NOT_EXIST');
  return savedEntry;
};
export const deleteAddress = (world: World, userId: string, id: unknown) => {
  const { list } = addressBookOf(world, userId);
  // `savedAddress` throws for an unknown id before `splice` runs. An index of -1 would remove the
  // last entry instead.
  list.splice(list.indexOf(savedAddress(world, userId, id)), 1);
};
