import { map } from 'rxjs';
import { toOptionalText, toRecordOrEmpty } from '@/network/answer/fields';
import type { CallableQuery } from '@/network/query/createQueryFactory';
import { malformedReplyError } from '@/network/request/reply';
import { toTrader } from '@/onchain/records/traders';
import { listIn, pagedQuery, requestAsUser, service, textIn, userQuery } from '@/onchain/walletQueries';

/** Accounts that the user follows on an external network, and suggestions. */
export const TwitterService = {
  /** Page where the user grants access to the followed accounts. It returns to the app with `oauth_token` in the address. */
  getTwitterAuth: (): CallableQuery<{ url: string; oauth_token: string }> => ({
    key: [service, 'twitter_oauth_url', {}],
    queryFn: () =>
      requestAsUser('twitter_oauth_url').pipe(
        map((response) => {
          const url = textIn(response, 'url');
          if (url === undefined) throw malformedReplyError(undefined);
          // The token is also part of the page's URL.
          const tokenInUrl = new URLSearchParams(url.split(/[?#]/)[1]).get('oauth_token');
          return {
            url,
            oauth_token: toOptionalText(toRecordOrEmpty(response).oauth_token) ?? tokenInUrl ?? '',
          };
        }),
      ),
  }),
  getFollowTwitter: (permission: { oauth_token: string; oauth_verifier: string }) =>
    pagedQuery(requestAsUser, 'twitter_followings', { ...permission }, 'wallets', toTrader),
  getFollowRecommend: (isSmartMoney: boolean) =>
    userQuery(isSmartMoney ? 'recommend_smartwallets' : 'recommend_kol', {}, listIn('wallets', toTrader)),
};
