import { map, type Observable } from 'rxjs';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { storedForUser } from '@/account/state/storedForUser';
import { createLiveValue } from '@/base/store/liveValue';
import { $st, type PlainMessageId } from '@/base/texts/translate';
import { reliesOnNothing } from '@/change/basis';
import { useBusy } from '@/change/busy';
import { change } from '@/change/change';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { toast } from '@/component/toast/toast';
import { day } from '@/network/clock/spans';
import type { Question } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import type { Read } from '@/network/query/reader';
import { useQuery } from '@/network/query/useQuery';
import { type Fields, hosts } from '@/network/request/ask';
import { AuthType } from '@/network/request/AuthType';
import { codeOf } from '@/network/request/codeOf';
import { Network } from '@/network/request/Network';
import { userChange$ } from '@/network/user/userChange';
import { WalletAccountService } from '@/onchain/requests';
import { followKeys } from './storedFollows';

/** After a start without a line, the list is as it was the last time. */
const kept = <Answer>(name: keyof typeof followKeys, question: Read<Answer>): Question<Answer> => ({
  ...question,
  // What this run has read is newer than its copy.
  ask: () => storedForUser(followKeys[name], question.ask(), queries.read(question) === undefined),
  freshFor: day,
});
const lists = {
  wallets: kept('wallets', WalletAccountService.getUserFollowList()),
  tokens: kept('tokens', WalletAccountService.getFollowedTokenList()),
  names: kept('names', WalletAccountService.getWalletRenameList()),
};

interface Accepted {
  isWanted: boolean;
  /** The list as it was then: the next one counts more. */
  before: unknown;
}
/** What the service has accepted, by address. Its list can be long in coming on a bad line. */
const accepted = createLiveValue<ReadonlyMap<string, Accepted>>(new Map());
const useAccepted = accepted.use;
userChange$.subscribe(() => accepted.set(new Map()));

/** Whom and what the user follows, and how they call wallets. Each view that asks hears of every change. */
export const useFollows = () => {
  const enabled = useAccountInfoUserId() !== undefined;
  const { data: wallets } = useQuery({ ...lists.wallets, enabled });
  const { data: tokens } = useQuery({ ...lists.tokens, enabled });
  const { data: names } = useQuery({ ...lists.names, enabled });
  const latest = useAccepted();
  const wantedSince = (address: string, list: unknown) => {
    const last = latest.get(address);
    return last && last.before === list ? last.isWanted : undefined;
  };
  return {
    /** Until the user's list is there, what the service says of the wallet counts. */
    isWalletFollowed: ({
      wallet_address,
      followed = false,
    }: {
      wallet_address: string;
      followed?: boolean;
    }) =>
      wantedSince(wallet_address, wallets) ??
      (wallets ? wallets.some((wallet) => wallet.wallet_address === wallet_address) : followed),
    isTokenFollowed: (token_address: string) =>
      wantedSince(token_address, tokens) ??
      Boolean(
        tokens &&
        !tokens.is_recommended &&
        tokens.followings.some((token) => token.token_address === token_address),
      ),
    /** The user's own name for a wallet. */
    nameOf: (wallet_address: string): string | undefined =>
      names?.find((name) => name.wallet_address === wallet_address)?.remark || undefined,
  };
};

/** Too many are followed already. */
const limitReached = '40011400';
const isLimit = (error: unknown) => codeOf(error) === limitReached;

const tellFollow =
  (done: PlainMessageId | undefined, failed: PlainMessageId) =>
  ({ end, ...rest }: ChangeOutcome): void => {
    if (end === 'accepted' && done) toast($st(done));
    // To ask for it twice does no harm.
    if (end === 'refused' || end === 'unknown')
      toast($st('error' in rest && isLimit(rest.error) ? 'trade_wallet_degen_follow_error_limit' : failed));
  };

interface Wish {
  /** Where it is sent, and what stands in it. */
  path: string;
  data: Fields;
  /** The list that tells whether it has worked, and that is read anew. */
  list: keyof typeof lists;
  isSo: () => Observable<boolean>;
  /** What is followed then, or no longer. */
  follows?: { addresses: readonly string[]; isWanted: boolean };
  tell: (end: ChangeOutcome) => void;
}

const thingOf = (address: string) => `onchain/follow/${address}`;
/** Whether a wallet or a token is just being followed, unfollowed or renamed. */
export const useIsFollowing = (address: string): boolean => useBusy(thingOf(address));

/** Who calls it has made sure that there is a user. */
const wish = ({ path, data, list, isSo, follows, tell }: Wish): Promise<ChangeOutcome> =>
  change({
    lockKey: thingOf(String(Object.values(data)[0])),
    what: `onchain.follow/${path}`,
    choice: data,
    basis: reliesOnNothing('sets a switch to the state that the user chose, or replaces a name'),
    steps: async (choice, { send }) => {
      await send(
        () =>
          Network.post({
            url: `${hosts().walletAccountHost}/wallet/v1/${path}`,
            data: choice,
            authType: AuthType.Access,
            once: true,
          }).pipe(map(() => true)),
        () => isSo().pipe(map((isDone) => isDone || undefined)),
      );
      if (follows) {
        const { addresses, isWanted } = follows;
        const now = { isWanted, before: queries.read<unknown>(lists[list]) };
        accepted.set(new Map([...accepted.get(), ...addresses.map((address) => [address, now] as const)]));
      }
      await queries.refresh(lists[list].key);
    },
    tell,
  });

const followsAll = (addresses: readonly string[], isWanted: boolean) => () =>
  WalletAccountService.getUserFollowList()
    .ask()
    .pipe(
      map((wallets) =>
        addresses.every(
          (address) => wallets.some(({ wallet_address }) => wallet_address === address) === isWanted,
        ),
      ),
    );

export const followWallet = (wallet_address: string) =>
  wish({
    path: 'follow_wallet',
    data: { wallet_address },
    list: 'wallets',
    isSo: followsAll([wallet_address], true),
    follows: { addresses: [wallet_address], isWanted: true },
    tell: tellFollow('trade_wallet_degen_follow_success', 'onchain_follow_failed'),
  });

/** All or none: over the limit, nobody is followed. */
export const followWallets = (wallet_addresses: readonly string[]) =>
  wish({
    path: 'follow_wallet_batch',
    data: { wallet_addresses },
    list: 'wallets',
    isSo: followsAll(wallet_addresses, true),
    follows: { addresses: wallet_addresses, isWanted: true },
    tell: tellFollow('trade_wallet_degen_follow_success', 'onchain_follow_failed'),
  });

export const unfollowWallet = (wallet_address: string) =>
  wish({
    path: 'unfollow_wallet',
    data: { wallet_address },
    list: 'wallets',
    isSo: followsAll([wallet_address], false),
    follows: { addresses: [wallet_address], isWanted: false },
    tell: tellFollow(undefined, 'onchain_unfollow_failed'),
  });

export const followToken = (token_address: string, isWanted: boolean) =>
  wish({
    path: isWanted ? 'follow_token' : 'unfollow_token',
    data: { token_address },
    list: 'tokens',
    follows: { addresses: [token_address], isWanted },
    isSo: () =>
      WalletAccountService.getFollowedTokenList()
        .ask()
        .pipe(
          map(
            ({ is_recommended, followings }) =>
              (!is_recommended && followings.some((token) => token.token_address === token_address)) ===
              isWanted,
          ),
        ),
    tell: tellFollow(undefined, isWanted ? 'onchain_follow_failed' : 'onchain_unfollow_failed'),
  });

/** An empty name gives the wallet its own one back. */
export const renameWallet = (wallet_address: string, remark: string) =>
  wish({
    path: 'remark_wallets',
    data: { wallet_address, remark },
    list: 'names',
    isSo: () =>
      WalletAccountService.getWalletRenameList()
        .ask()
        .pipe(
          map(
            (names) =>
              (names.find((name) => name.wallet_address === wallet_address)?.remark ?? '') === remark,
          ),
        ),
    tell: tellFollow('onchain_renamed', 'onchain_rename_failed'),
  });
