import type { ReactNode } from 'react';
import type { Observable } from 'rxjs';
import type { SavedAddress } from '@/wallet/addressBook/addressBook';
import type { WalletCoin } from '@/wallet/terms';

/** What is wrong with the place, or with what the user calls it. */
export interface WrongPlace {
  place?: string;
  name?: string;
}

/** One way to tell where coins may go. */
export interface NewPlace {
  fields: ReactNode;
  isComplete: boolean;
  /** On which chain the coin goes there; nothing while there is no such coin. */
  chain?: WalletCoin;
  /** What is saved of it; nothing where there is no such place. */
  find: () => Observable<Pick<SavedAddress, 'address' | 'tag' | 'memo'> | undefined>;
  /** Tells it at the fields, until they are changed. */
  refuse: (wrong: WrongPlace) => void;
}
