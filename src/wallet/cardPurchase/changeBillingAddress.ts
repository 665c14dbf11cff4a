import { defer, map, of } from 'rxjs';
import { change } from '@/change/change';
import { expectUnchanged } from '@/change/precondition';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { queries } from '@/network/query/queries';
import type { Person } from '@/wallet/fiat/personFields';
import { cardHolder, saveBillingAddress } from './cardService';

export const addressLockKey = 'fiat/address';

type HolderName = Pick<Person, 'firstname' | 'lastname'>;
const nameOf = ({ firstname, lastname }: HolderName): HolderName => ({ firstname, lastname });

/** Replaces the billing address of the user's cards. `displayedName` is the name in the form before the user changed it. */
export const changeBillingAddress = (
  address: Person,
  displayedName: HolderName,
  notify: (outcome: ChangeOutcome) => void,
): Promise<ChangeOutcome> =>
  change({
    lockKey: addressLockKey,
    kind: 'wallet.billing/card',
    choice: address,
    // Only the name is compared, as the server doesn't return the address.
    precondition: expectUnchanged({
      displayed: nameOf(displayedName),
      load: () => defer(() => queries.fetch({ ...cardHolder, staleTime: 0 })).pipe(map(nameOf)),
    }),
    steps: (choice, { send }) =>
      send(
        () => saveBillingAddress(choice),
        // Never finds the earlier request, so a retry sends it again: saving the same address twice has no effect.
        () => of(undefined),
      ),
    onOutcome: notify,
  });
