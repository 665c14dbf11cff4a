// Simulates copies of bots: a user copies the bot of another one, the leader, with an investment of their own.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { JsonObject } from '../../market/wire';
import { expertOf, expertShare } from '../kinds/copy/strategies';
import { parseRatio } from '../kinds/shares';
import { formatMoney } from '../money';
import type { Holding, LeaderRelation } from './bot';
import { requestLike } from './copiedSettings';
import { hidesSettingsFromOthers, withoutParametersAndCoins } from './hiddenSettings';

/** Request for copying a leader with another investment. Hidden settings are filled in when the copy starts. */
export const copyOf = (leader: Holding, newInvestment: string): JsonObject => {
  const { id, kind, pair } = leader;
  // A "copy_bot" runs other bots as strategies, which its copies take over on their own.
  const settings =
    kind.type === 'copy_bot' ? { quote_investment: newInvestment } : requestLike(leader, newInvestment);
  return {
    ...(hidesSettingsFromOthers(leader) ? withoutParametersAndCoins(settings) : settings),
    copy_from: id,
    copy_type: 'copy_trade',
    base: pair.base,
    quote: pair.quote,
  };
};

const copyTypes: ReadonlySet<unknown> = new Set(['copy_trade', 'rebalance_copy_trade', 'webshare']);
/** Finds the leader of a new bot. Other values of `copy_type` also name a source, but share no profit with it. */
export const requestedLeaderOf = (
  { copy_type, copy_from }: JsonObject,
  find: (id: string) => Holding | undefined,
): Holding | undefined => (copyTypes.has(copy_type) ? find(String(copy_from)) : undefined);

/**
 * Creates a copy's relation to its leader or expert; undefined for other bots. Rejects ended leaders that don't allow late copies.
 */
export const leaderRelationOf = (
  request: JsonObject,
  find: (id: string) => Holding | undefined,
): LeaderRelation | undefined => {
  const start = { given: 0n, netDeposits: 0n };
  const leader = requestedLeaderOf(request, find);
  const expert = expertOf(request);
  if (!leader?.share) return expert && { ...expert, ...start, share: parseRatio(expertShare) };
  const { settings } = leader.share;
  const canCopyEndedBot = leader.kind.type !== 'copy_bot' && settings.enable_follow_closed === true;
  if (leader.status !== 'open' && !canCopyEndedBot) throw new RejectedRequestError(-1, 'this bot has ended');
  const { userId } = leader;
  return { userId, nickname: settings.nickname, leader, share: parseRatio(settings.share_ratio), ...start };
};

/** Fields about the leader in a copy's record. */
export const leaderToWire = ({ following }: Holding): JsonObject =>
  following
    ? {
        share_ratio: formatMoney(following.share),
        kol_nickname: following.nickname,
        given_share_profit: formatMoney(following.given),
      }
    : {};
