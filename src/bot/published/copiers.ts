/*
 * Loads the users who copy a published bot as a paged list, ranked by the amount invested or by
 * profit. The hook requests a page with the token it is given, and the answer is turned into rows
 * and the cursor for the next page. The ranking is part of the cache key, so the two lists are
 * kept apart.
 */
import { map } from 'rxjs';
import { isolatedName } from '@/community/people/isolatedName';
import { usePagedList } from '@/component/list/usePagedList';
import { cursor, type Data, defineRecord, list, toOptionalText } from '@/network/answer/fields';
import { AuthType } from '@/network/request/AuthType';
import { hosts, omitEmptyFields, sendQuery } from '@/network/request/requests';
import { stringEnum } from '@/network/stringEnum';
import { type BotReference, publishedKey } from './publishedBot';

/**
 * `profit_rank` is also sent to the server as the value of `rank_type`, so renaming it would
 * change the request.
 */
export const CopyTradeInvestmentRankingType = stringEnum('investment_rank', 'profit_rank');
export type CopyTradeInvestmentRankingType = keyof typeof CopyTradeInvestmentRankingType;

/** A user who copies a published bot. Amounts are decimal texts in `coin`, undefined if unknown. */
export interface Copier {
  name: string;
  invested?: string;
  profit?: string;
  coin: string;
}

/**
 * A missing nickname and one that `isolatedName` leaves empty both fall back to the user id, which
 * is why `||` is used there instead of `??`. With neither, the name is empty.
 */
const toCopier = (entry: Data): Copier => ({
  name: isolatedName(toOptionalText(entry.nickname) ?? '') || (toOptionalText(entry.user_id) ?? ''),
  invested: toOptionalText(entry.investment_amount),
  profit: toOptionalText(entry.profit),
  coin: toOptionalText(entry.investment_token) ?? '',
});

const fetchRanking = (
  { id, type }: BotReference,
  rank: CopyTradeInvestmentRankingType,
  page_token?: string,
) => {
  const bot = { hm_order_id: id, hm_order_type: type, ...omitEmptyFields({ page_token }) };
  // Only the ranking by profit has the parameter `rank_type`.
  const [name, query] =
    rank === 'profit_rank'
      ? ['copy_trade_profit_ranking', { ...bot, rank_type: rank }]
      : ['copy_trade_investment_ranking', bot];
  return sendQuery(`${hosts().kolTApi}/${name}`, query, { authType: AuthType.None });
};

/** Copiers of a bot, ranked by investment or profit. */
export const useCopiers = (bot: BotReference, rank: CopyTradeInvestmentRankingType, isVisible: boolean) =>
  usePagedList({
    key: [...publishedKey(bot), 'copiers', rank],
    queryFn: (token?: string) =>
      fetchRanking(bot, rank, token).pipe(
        map(defineRecord({ rows: list(toCopier, 'list'), next: cursor('next_page_token') })),
      ),
    enabled: isVisible,
  });
