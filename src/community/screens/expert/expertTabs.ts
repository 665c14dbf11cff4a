import { type ExpertBotKind, useExpertBots } from '@/bot/published/expertBots';
import type { Expert } from '@/community/people/expert';
import { usePostsOf } from '@/community/posts/postRequests';
import type { Paged } from '@/component/list/usePagedList';

export type ExpertTab = 'ideas' | ExpertBotKind;

interface Reader {
  expert: Expert;
  isOwn: boolean;
}

/** Why somebody reads nothing there; nothing where they may. */
export const whyHidden = (tab: ExpertTab, { expert: { followed, publishType }, isOwn }: Reader) => {
  const isForFollowers = publishType === 'postAndShowOrder' && !followed && !isOwn;
  if (tab === 'ideas') return isForFollowers ? 'kol_post_need_subscribe' : undefined;
  // What was made to be copied is open to all.
  if (tab === 'copyBot') return undefined;
  if (isForFollowers) return 'trade_copy_guide_when_kol_hide_balance';
  return publishType === 'postAndNotShowOrder' ? 'kol_not_show_bot_order' : undefined;
};

/** Nothing until it is known. A list that can't be read has nothing to show either. */
const hasRows = ({ listData, hasMore, error }: Paged<unknown>): boolean | undefined => {
  if (listData) return listData.length > 0 || hasMore;
  return error ? false : undefined;
};

/** The first tab that has something for this reader, or the very first where none has; nothing until that is known. */
export const useFirstTab = (reader: Reader, isWanted: boolean): ExpertTab | undefined => {
  const { id } = reader.expert;
  const isOpen = (tab: ExpertTab) => !whyHidden(tab, reader);
  const ideas = usePostsOf(id, isWanted && isOpen('ideas'));
  const hasIdeas = isOpen('ideas') && hasRows(ideas);
  // Most experts write: their bots are asked for when they are needed.
  const asksForBots = isWanted && hasIdeas === false;
  const bots = {
    copyBot: useExpertBots(id, 'copyBot', asksForBots),
    runningBot: useExpertBots(id, 'runningBot', asksForBots && isOpen('runningBot')),
    closedBot: useExpertBots(id, 'closedBot', asksForBots && isOpen('closedBot')),
  };
  if (hasIdeas !== false) return hasIdeas && 'ideas';
  for (const tab of ['copyBot', 'runningBot', 'closedBot'] as const) {
    const has = isOpen(tab) && hasRows(bots[tab]);
    if (has !== false) return has && tab;
  }
  return 'ideas';
};
