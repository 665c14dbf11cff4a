import { firstValueFrom, map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { toast } from '@/component/toast/toast';
import { queries } from '@/network/query/queries';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { hosts } from '@/network/request/requests';
import { WalletParseErrorUtils } from './errors';
import { WALLET_FIXED_TOKEN_LIST } from './records/tokens';
import { refreshWallet } from './refreshWallet';
import { WalletAccountService } from './requests';

/** Tokens to show or hide. Tokens that weren't in the user's list are added. */
export type TokenVisibility = readonly { token_address: string; hidden: boolean }[];

export const managedTokensLockKey = 'onchain/tokens';

/** The server replaces its list by the sent one, so it has to be complete, except for tokens that are always listed. */
const withChanges = (currentList: TokenVisibility, changes: TokenVisibility): TokenVisibility => {
  const removableTokens = currentList.filter(
    ({ token_address }) => token_address && !WALLET_FIXED_TOKEN_LIST.includes(token_address),
  );
  // By address, so that changes replace the current entries.
  const hidden = new Map(
    [...removableTokens, ...changes].map((token) => [token.token_address, token.hidden]),
  );
  return Array.from(hidden, ([token_address, isHidden]) => ({ token_address, hidden: isHidden }));
};

/** Shows or hides tokens in the user's list. */
export const updateManagedTokenList = (tokens: TokenVisibility) =>
  change({
    lockKey: managedTokensLockKey,
    kind: 'onchain.manage',
    choice: { tokens },
    precondition: noPrecondition('changes only the chosen tokens of the list, which is loaded before'),
    steps: async (choice, { send }) => {
      const currentList = await firstValueFrom(WalletAccountService.getManagedTokenList().queryFn());
      await send(
        () =>
          Network.post({
            url: `${hosts().walletAccountHost}/wallet/v1/managed_tokens`,
            data: { tokens: withChanges(currentList, choice.tokens) },
            authType: AuthType.Access,
            once: true,
          }).pipe(map(() => true)),
        // After a lost response: looks for the changes in the server's list.
        () =>
          WalletAccountService.getManagedTokenList()
            .queryFn()
            .pipe(
              map((latestList) => {
                const isApplied = choice.tokens.every(({ token_address, hidden }) =>
                  latestList.some(
                    (token) => token.token_address === token_address && token.hidden === hidden,
                  ),
                );
                // `undefined` continues the search.
                return isApplied || undefined;
              }),
            ),
      );
      await Promise.all([queries.refresh(WalletAccountService.getManagedTokenList().key), refreshWallet()]);
    },
    onOutcome: (outcome) => {
      if (outcome.status === 'rejected')
        toast(WalletParseErrorUtils.getErrorMessage(outcome.error, $st), 4000);
      // After a lost response, the user can simply try again: saving the same list twice has no effect.
      if (outcome.status === 'unknown') toast($st('onchain_error'), 4000);
    },
  });
