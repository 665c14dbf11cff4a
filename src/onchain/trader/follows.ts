import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { storedThenFresh } from '@/account/state/storedThenFresh';
import { createLiveValue } from '@/base/store/liveValue';
import { day } from '@/network/clock/spans';
import type { ServerQuery } from '@/network/query/cache';
import type { CallableQuery } from '@/network/query/createQueryFactory';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { userChange$ } from '@/network/user/userChange';
import { WalletAccountService } from '@/onchain/requests';
import { followKeys } from '@/onchain/storedKeys';

// The wallets and tokens that the user follows in the on-chain wallet. `followChanges` changes them.

/** After a restart, emits the list that is stored on the device before the new one. It is also shown offline. */
const withStoredCopy = <Result>(
  name: keyof typeof followKeys,
  query: CallableQuery<Result>,
): ServerQuery<Result> => ({
  ...query,
  // Data loaded since the restart is newer than the stored list.
  queryFn: () => storedThenFresh(followKeys[name], query.queryFn(), queries.read(query) === undefined),
  staleTime: day,
});
export const followLists = {
  wallets: withStoredCopy('wallets', WalletAccountService.getUserFollowList()),
  tokens: withStoredCopy('tokens', WalletAccountService.getFollowedTokenList()),
  names: withStoredCopy('names', WalletAccountService.getWalletRenameList()),
};

interface AcceptedChange {
  isFollowed: boolean;
  /** List at the time of the change. A newer list takes precedence. */
  listBefore: unknown;
}
/** Accepted changes by address, shown until the updated list is loaded. */
const accepted = createLiveValue<ReadonlyMap<string, AcceptedChange>>(new Map());
const useAccepted = accepted.use;
userChange$.subscribe(() => accepted.set(new Map()));

/** Shows an accepted change in all views at once, until the updated list is loaded. */
export const showAcceptedChange = (
  list: keyof typeof followLists,
  { addresses, isFollowed }: { addresses: readonly string[]; isFollowed: boolean },
) => {
  const acceptedChange = { isFollowed, listBefore: queries.read<unknown>(followLists[list]) };
  accepted.set(
    new Map([...accepted.get(), ...addresses.map((changed) => [changed, acceptedChange] as const)]),
  );
};

/** Followed wallets and tokens, and the user's names for wallets. Updated in all views after each change. */
export const useFollows = () => {
  const enabled = useAccountInfoUserId() !== undefined;
  const { data: wallets } = useQuery({ ...followLists.wallets, enabled });
  const { data: tokens } = useQuery({ ...followLists.tokens, enabled });
  const { data: names } = useQuery({ ...followLists.names, enabled });
  const acceptedChanges = useAccepted();
  /** `undefined` if the address wasn't changed since `list` was loaded. */
  const acceptedStateOf = (address: string, list: unknown) => {
    const lastChange = acceptedChanges.get(address);
    return lastChange && lastChange.listBefore === list ? lastChange.isFollowed : undefined;
  };
  return {
    /** Uses the flag from the server until the user's list is loaded. */
    isWalletFollowed: ({
      wallet_address,
      followed = false,
    }: {
      wallet_address: string;
      followed?: boolean;
    }) =>
      acceptedStateOf(wallet_address, wallets) ??
      (wallets ? wallets.some((wallet) => wallet.wallet_address === wallet_address) : followed),
    isTokenFollowed: (token_address: string): boolean => {
      const acceptedState = acceptedStateOf(token_address, tokens);
      if (acceptedState !== undefined) return acceptedState;
      // The server recommends tokens to users who follow none.
      if (!tokens || tokens.is_recommended) return false;
      return tokens.followings.some((token) => token.token_address === token_address);
    },
    /** The user's own name for a wallet. */
    nameOf: (wallet_address: string): string | undefined =>
      names?.find((name) => name.wallet_address === wallet_address)?.remark || undefined,
  };
};
