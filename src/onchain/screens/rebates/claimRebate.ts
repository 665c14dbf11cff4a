/*
 * Claims the rebate of one token as a locked change: it sends the request, checks the token list
 * if the answer is lost, reloads the affected data and reports the outcome in a toast.
 */
import { map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { toast } from '@/component/toast/toast';
import { pagesUntil } from '@/network/query/pagesUntil';
import { queries } from '@/network/query/queries';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { hosts } from '@/network/request/requests';
import { WalletParseErrorUtils } from '@/onchain/errors';
import { refreshWallet } from '@/onchain/refreshWallet';
import { TrelmRebateService } from '@/onchain/service/TrelmRebateService';

/**
 * One key per token, so claims of different tokens don't block each other. The rebate page uses it
 * to show which claim is running.
 */
export const rebateLockKey = (token_address: string) => `onchain/rebate/${token_address}`;

/** Transfers the whole rebate of a token into the wallet. */
export const claimRebate = (token: string) =>
  change({
    lockKey: rebateLockKey(token),
    kind: 'onchain.claim',
    choice: { token },
    precondition: noPrecondition('claims all rebates that are there by then'),
    steps: async (choice, { send }) => {
      // The second function decides from the remaining amount: "0" gives `true`, so the claim went
      // through. "5" gives `undefined`, and so does a token that isn't in the list, as
      // `Number(undefined)` is `NaN`.
      await send(
        () =>
          Network.post({
            url: `${hosts().walletAccountHost}/wallet/v1/rebate_claim_apply`,
            data: choice,
            authType: AuthType.Access,
            // This endpoint accepts no request id.
            once: true,
          }).pipe(map(() => true)),
        // Runs if the response is lost. After a successful claim, the list still contains the token, with an amount of 0.
        () =>
          pagesUntil(TrelmRebateService.getUserTokenList().queryFn).pipe(
            map((rows) => rows.find(({ token_address }) => token_address === token)?.claimable_amount),
            // `undefined`: the rebate wasn't claimed.
            map((remaining) => Number(remaining) === 0 || undefined),
          ),
      );
      // Runs after the request, so that the new data already reflects the claim. The token list,
      // the claim history and the wallet reload in parallel.
      await Promise.all([
        ...['rebate_user_token', 'rebate_claim_history'].map((path) => queries.restart(['onchain', path])),
        refreshWallet(),
      ]);
    },
    // The checks are independent: an outcome that carries an error shows its message in addition
    // to any toast for its status.
    onOutcome: ({ status, ...details }) => {
      if (status === 'accepted') toast($st('word_on_its_way'));
      if (status === 'unknown') toast($st('change_unknown'), 6000);
      if ('error' in details) toast(WalletParseErrorUtils.getErrorMessage(details.error, $st), 4000);
    },
  });
