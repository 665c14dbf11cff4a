import { map, type Observable } from 'rxjs';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { storedThenFresh } from '@/account/state/storedThenFresh';
import { createLiveValue } from '@/base/store/liveValue';
import { $st, type PlainMessageId } from '@/base/texts/translate';
import { useBusy } from '@/change/busy';
import { change } from '@/change/change';
import { NothingSentError } from '@/change/NothingSentError';
import { noPrecondition } from '@/change/precondition';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { toast } from '@/component/toast/toast';
import { day } from '@/network/clock/spans';
import type { ServerQuery } from '@/network/query/cache';
import type { CallableQuery } from '@/network/query/createQueryFactory';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { AuthType } from '@/network/request/AuthType';
import { errorCodeOf } from '@/network/request/errorCodeOf';
import { Network } from '@/network/request/Network';
import { type Fields, hosts } from '@/network/request/requests';
import { userChange$ } from '@/network/user/userChange';
import { WalletAccountService } from '@/onchain/requests';
import { followKeys } from '@/onchain/storedKeys';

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
const lists = {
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

/** Followed wallets and tokens, and the user's names for wallets. Updated in all views after each change. */
export const useFollows = () => {
  const enabled = useAccountInfoUserId() !== undefined;
  const { data: wallets } = useQuery({ ...lists.wallets, enabled });
  const { data: tokens } = useQuery({ ...lists.tokens, enabled });
  const { data: names } = useQuery({ ...lists.names, enabled });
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

/** Error code: the user follows too many wallets. */
const limitErrorCode = '40011400';

const followErrorText = (error: unknown): string => {
  if (error instanceof NothingSentError) return error.message;
  return $st(
    errorCodeOf(error) === limitErrorCode ? 'trade_wallet_degen_follow_error_limit' : 'onchain_error',
  );
};

/** `done`: text after a success. Without it, only failures are reported. */
const reportFollowOutcome =
  (done?: PlainMessageId) =>
  (outcome: ChangeOutcome): void => {
    if (outcome.status === 'accepted' && done) toast($st(done));
    if (outcome.status === 'unknown') toast($st('onchain_error_time_out'));
    if (outcome.status === 'rejected') toast(followErrorText(outcome.error));
  };

interface FollowChange {
  /** Wallet or token that is changed. For several wallets, their list as text. */
  address: string;
  /** Endpoint and request body. */
  path: string;
  data: Fields;
  /** List that contains the result, and is reloaded afterwards. */
  list: keyof typeof lists;
  /** Checks on the server whether the change was made, if the response was lost. */
  isApplied: () => Observable<boolean>;
  /** Addresses that are followed or unfollowed. */
  follows?: { addresses: readonly string[]; isFollowed: boolean };
  onOutcome: (outcome: ChangeOutcome) => void;
}

const lockKeyOf = (address: string) => `onchain/follow/${address}`;
/**
 * Whether a wallet or token is currently being followed, unfollowed or renamed. For the wallets of `followWallets`, `address` is
 * their list as text: `String(wallet_addresses)`.
 */
export const useIsFollowPending = (address: string): boolean => useBusy(lockKeyOf(address));

/** Callers make sure that a user is signed in. */
const sendFollowChange = ({
  address,
  path,
  data,
  list,
  isApplied,
  follows,
  onOutcome,
}: FollowChange): Promise<ChangeOutcome> =>
  change({
    lockKey: lockKeyOf(address),
    kind: `onchain.follow/${path}`,
    choice: data,
    precondition: noPrecondition('sets a switch to the state that the user chose, or replaces a name'),
    steps: async (choice, { send }) => {
      await send(
        () =>
          Network.post({
            url: `${hosts().walletAccountHost}/wallet/v1/${path}`,
            data: choice,
            authType: AuthType.Access,
            once: true,
          }).pipe(map(() => true)),
        // `undefined` continues the search for the result, until its time limit.
        () => isApplied().pipe(map((isDone) => isDone || undefined)),
      );
      if (follows) {
        const { addresses, isFollowed } = follows;
        const acceptedChange = { isFollowed, listBefore: queries.read<unknown>(lists[list]) };
        accepted.set(
          new Map([...accepted.get(), ...addresses.map((changed) => [changed, acceptedChange] as const)]),
        );
      }
      await queries.refresh(lists[list].key);
    },
    onOutcome,
  });

/** Checks on the server whether all wallets are followed or, if `isFollowed` is false, none of them. */
const isFollowStateApplied = (addresses: readonly string[], isFollowed: boolean) => () =>
  WalletAccountService.getUserFollowList()
    .queryFn()
    .pipe(
      map((wallets) =>
        addresses.every(
          (address) => wallets.some(({ wallet_address }) => wallet_address === address) === isFollowed,
        ),
      ),
    );

export const followWallet = (wallet_address: string) =>
  sendFollowChange({
    address: wallet_address,
    path: 'follow_wallet',
    data: { wallet_address },
    list: 'wallets',
    isApplied: isFollowStateApplied([wallet_address], true),
    follows: { addresses: [wallet_address], isFollowed: true },
    onOutcome: reportFollowOutcome('trade_wallet_degen_follow_success'),
  });

/** Follows all wallets, or none if that exceeds the limit. */
export const followWallets = (wallet_addresses: readonly string[]) =>
  sendFollowChange({
    address: String(wallet_addresses),
    path: 'follow_wallet_batch',
    data: { wallet_addresses },
    list: 'wallets',
    isApplied: isFollowStateApplied(wallet_addresses, true),
    follows: { addresses: wallet_addresses, isFollowed: true },
    onOutcome: reportFollowOutcome('trade_wallet_degen_follow_success'),
  });

export const unfollowWallet = (wallet_address: string) =>
  sendFollowChange({
    address: wallet_address,
    path: 'unfollow_wallet',
    data: { wallet_address },
    list: 'wallets',
    isApplied: isFollowStateApplied([wallet_address], false),
    follows: { addresses: [wallet_address], isFollowed: false },
    onOutcome: reportFollowOutcome(),
  });

export const followToken = (token_address: string, isFollowed: boolean) =>
  sendFollowChange({
    address: token_address,
    path: isFollowed ? 'follow_token' : 'unfollow_token',
    data: { token_address },
    list: 'tokens',
    follows: { addresses: [token_address], isFollowed },
    isApplied: () =>
      WalletAccountService.getFollowedTokenList()
        .queryFn()
        .pipe(
          map(({ is_recommended, followings }) => {
            const isInList = followings.some((token) => token.token_address === token_address);
            // The server recommends tokens to users who follow none.
            const isFollowedNow = isInList && !is_recommended;
            return isFollowedNow === isFollowed;
          }),
        ),
    onOutcome: reportFollowOutcome(),
  });

/** An empty name restores the public one. */
export const renameWallet = (wallet_address: string, remark: string) =>
  sendFollowChange({
    address: wallet_address,
    path: 'remark_wallets',
    data: { wallet_address, remark },
    list: 'names',
    isApplied: () =>
      WalletAccountService.getWalletRenameList()
        .queryFn()
        .pipe(
          map(
            (names) =>
              (names.find((name) => name.wallet_address === wallet_address)?.remark ?? '') === remark,
          ),
        ),
    onOutcome: reportFollowOutcome('onchain_renamed'),
  });
