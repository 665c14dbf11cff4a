import type { ReactNode } from 'react';
import type { Observable } from 'rxjs';
import type { SavedAddress } from '@/wallet/addressBook/addressBook';
import type { ChainCoin } from '@/wallet/coins/chainCoin';

/** Errors of the destination and its name. */
export interface AddressErrors {
  /** Error of the address or UID. */
  destination?: string;
  name?: string;
}

/** Part of the form for one type of destination: an address, or an internal account. */
export interface AddressFormPart {
  fields: ReactNode;
  isComplete: boolean;
  /** Chain of the destination. `undefined` until a coin is selected. */
  chain?: ChainCoin;
  /**
   * Returns the entry to save, or `undefined` if the destination doesn't exist. `tag` is the name that the user gives it, `memo`
   * identifies the receiver on chains with shared addresses.
   */
  findDestination: () => Observable<Pick<SavedAddress, 'address' | 'tag' | 'memo'> | undefined>;
  /** Shows errors at the fields until they are edited. */
  showErrors: (errors: AddressErrors) => void;
}
