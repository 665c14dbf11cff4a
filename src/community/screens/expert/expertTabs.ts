import { type ExpertBotKind, useExpertBots } from '@/bot/published/expertBots';
import type { Expert } from '@/community/people/expert';
import { usePostsOf } from '@/community/posts/postRequests';
import type { PagedListState } from '@/component/list/usePagedList';

export type ExpertTab = 'ideas' | ExpertBotKind;

interface ProfileAccess {
  expert: Expert;
  /** The user looks at their own profile. */
  isOwn: boolean;
}

/** Text id of the reason why a tab is hidden from the user. Undefined if it is visible. */
export const hiddenReasonOf = (
  tab: ExpertTab,
  { expert: { followed, publishType }, isOwn }: ProfileAccess,
) => {
  // Despite its name, "postAndShowOrder" limits posts and bots to followers.
  const isForFollowers = publishType === 'postAndShowOrder' && !followed && !isOwn;
  if (tab === 'ideas') return isForFollowers ? 'kol_post_need_subscribe' : undefined;
  // Bots published for copying are public.
  if (tab === 'copyBot') return undefined;
  if (isForFollowers) return 'trade_copy_guide_when_kol_hide_balance';
  // "postAndNotShowOrder" hides the bots from everyone, also from the expert.
  return publishType === 'postAndNotShowOrder' ? 'kol_not_show_bot_order' : undefined;
};

/** Undefined while loading. A list that can't be loaded counts as empty. */
const hasRows = ({ listData, hasMore, error }: PagedListState<unknown>): boolean | undefined => {
  if (listData) return listData.length > 0 || hasMore;
  return error ? false : undefined;
};

/** The first tab with content, or the first one if all are empty. Undefined while loading. */
export const useInitialTab = (access: ProfileAccess, isEnabled: boolean): ExpertTab | undefined => {
  const { id } = access.expert;
  const isTabVisible = (tab: ExpertTab) => !hiddenReasonOf(tab, access);
  const ideas = usePostsOf(id, isEnabled && isTabVisible('ideas'));
  const hasIdeas = isTabVisible('ideas') && hasRows(ideas);
  // Most experts have posts, so their bots are loaded only if necessary.
  const areBotsEnabled = isEnabled && hasIdeas === false;
  const bots = {
    copyBot: useExpertBots(id, 'copyBot', areBotsEnabled),
    runningBot: useExpertBots(id, 'runningBot', areBotsEnabled && isTabVisible('runningBot')),
    closedBot: useExpertBots(id, 'closedBot', areBotsEnabled && isTabVisible('closedBot')),
  };
  if (hasIdeas === undefined) return undefined;
  if (hasIdeas) return 'ideas';
  for (const tab of ['copyBot', 'runningBot', 'closedBot'] as const) {
    const hasContent = isTabVisible(tab) && hasRows(bots[tab]);
    if (hasContent === undefined) return undefined;
    if (hasContent) return tab;
  }
  return 'ideas';
};
