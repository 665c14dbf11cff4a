import { map, type Observable } from 'rxjs';
import { $st, type PlainMessageId } from '@/base/texts/translate';
import { useBusy } from '@/change/busy';
import { change } from '@/change/change';
import { NothingSentError } from '@/change/NothingSentError';
import { noPrecondition } from '@/change/precondition';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { toast } from '@/component/toast/toast';
import { queries } from '@/network/query/queries';
import { AuthType } from '@/network/request/AuthType';
import { errorCodeOf } from '@/network/request/errorCodeOf';
import { Network } from '@/network/request/Network';
import { type Fields, hosts } from '@/network/request/requests';
import { WalletAccountService } from '@/onchain/requests';
import { followLists, showAcceptedChange } from './follows';

// Follows and unfollows wallets and tokens of the on-chain wallet, and renames wallets. `useFollows` returns the current state.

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
  /** Address of the changed wallet or token. For several wallets, their addresses as one text. */
  subject: string;
  /** Endpoint and request body. */
  path: string;
  data: Fields;
  /** List that contains the result, and is reloaded afterwards. */
  list: keyof typeof followLists;
  /** Checks on the server whether the change was made, if the response was lost. */
  isApplied: () => Observable<boolean>;
  /** Addresses that are followed or unfollowed. */
  follows?: { addresses: readonly string[]; isFollowed: boolean };
  onOutcome: (outcome: ChangeOutcome) => void;
}

const lockKeyOf = (subject: string) => `onchain/follow/${subject}`;
/**
 * Whether a wallet or token is currently being followed, unfollowed or renamed. `subject` is its address. For the wallets of
 * `followWallets`, it is `String(wallet_addresses)`.
 */
export const useIsFollowPending = (subject: string): boolean => useBusy(lockKeyOf(subject));

/** Callers make sure that a user is signed in. */
const sendFollowChange = ({
  subject,
  path,
  data,
  list,
  isApplied,
  follows,
  onOutcome,
}: FollowChange): Promise<ChangeOutcome> =>
  change({
    lockKey: lockKeyOf(subject),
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
      if (follows) showAcceptedChange(list, follows);
      await queries.refresh(followLists[list].key);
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
    subject: wallet_address,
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
    subject: String(wallet_addresses),
    path: 'follow_wallet_batch',
    data: { wallet_addresses },
    list: 'wallets',
    isApplied: isFollowStateApplied(wallet_addresses, true),
    follows: { addresses: wallet_addresses, isFollowed: true },
    onOutcome: reportFollowOutcome('trade_wallet_degen_follow_success'),
  });

export const unfollowWallet = (wallet_address: string) =>
  sendFollowChange({
    subject: wallet_address,
    path: 'unfollow_wallet',
    data: { wallet_address },
    list: 'wallets',
    isApplied: isFollowStateApplied([wallet_address], false),
    follows: { addresses: [wallet_address], isFollowed: false },
    onOutcome: reportFollowOutcome(),
  });

export const followToken = (token_address: string, isFollowed: boolean) =>
  sendFollowChange({
    subject: token_address,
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
    subject: wallet_address,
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
