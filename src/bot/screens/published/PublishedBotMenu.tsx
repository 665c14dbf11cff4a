/*
 * Builds the menu of moderation actions in the page's header. The entries depend on three things:
 * the loaded bot with its pinned and hidden state, the user's rights, and the post through which
 * the page was opened. Choosing an entry sends the change for the bot, or asks for confirmation
 * before deleting the post. The button only appears once the bot is loaded and at least one entry
 * remains.
 */
import Bot from 'lucide-react-native/icons/bot';
import BotOff from 'lucide-react-native/icons/bot-off';
import Ellipsis from 'lucide-react-native/icons/ellipsis';
import Eye from 'lucide-react-native/icons/eye';
import EyeOff from 'lucide-react-native/icons/eye-off';
import Pin from 'lucide-react-native/icons/pin';
import PinOff from 'lucide-react-native/icons/pin-off';
import Trash from 'lucide-react-native/icons/trash-2';
import { useState } from 'react';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { goBack, navigationContainerRef } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { type PinPlace, setHidden, setTop } from '@/bot/published/moderation';
import { type BotReference, type PublishedBot, publishedBot } from '@/bot/published/publishedBot';
import { useDeletePermission, useFetchPermissionInfo, usePermissionInfo } from '@/community/moderation';
import { botEntryPost } from '@/community/posts/botEntryPost';
import type { Topic } from '@/community/reactions/targets';
import { confirmDelete } from '@/community/views/text/confirmDelete';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import type { SheetMenuItem } from '@/component/sheet/ActionsSheet';
import { showActions } from '@/component/sheet/showActions';
import { useQuery } from '@/network/query/useQuery';
import { report } from '@/network/report/analytics';

/** Post that linked to this page. Ignored if it mentions another bot, as the address can be forged. */
const usePost = (bot: BotReference) => {
  const { feedId } = useParams('BotFeedDetail') ?? {};
  const isSignedIn = useAccountInfoUserId() !== undefined;
  // Hooks can't be skipped, so without a post id or a signed-in user the query is still called,
  // but disabled.
  const { data } = useQuery({ ...botEntryPost(feedId ?? ''), enabled: isSignedIn && Boolean(feedId) });
  // Also gives undefined while the post loads and for posts without a bot, so callers only need to
  // check for a post.
  return data?.attached.bot?.id === bot.id ? data : undefined;
};

/** Moderation actions for a published bot and the post that linked to it, depending on the user's rights. */
const useEntries = (bot: BotReference, { isTop, isHidden }: Partial<PublishedBot>): SheetMenuItem[] => {
  const st = useStr();
  const post = usePost(bot);
  const rights = usePermissionInfo();
  // The post may still be missing here, but the hook has to run in each render. The result only
  // matters together with `post`, which is checked again for the entry.
  const deletePermission = useDeletePermission(post?.author.id ?? '');
  // For the feed of experts, the server doesn't return the current state: both actions are offered until the first change.
  const [isPinnedForExperts, setPinnedForExperts] = useState<boolean>();
  /** `place`: the list of all bots (`bot`), or the feed of experts (`expert`). */
  const setPinned = (place: PinPlace, isOn: boolean) => async () => {
    const { status } = await setTop(bot, place, isOn);
    // Remembered only after the server has accepted the change, so a rejected one leaves the
    // entries as they were. Nothing is stored for the list of all bots, as `isTop` comes with the
    // bot.
    if (status === 'accepted' && place === 'expert') setPinnedForExperts(isOn);
  };
  const remove = (topic: Topic) => () => {
    // Sent when the entry is chosen, before the confirmation, so it also counts deletions that the
    // user then cancels.
    report('homepage_discover_detail_delete', { feed_id: topic.id, hm_order_type: bot.type });
    confirmDelete(topic, deletePermission, () => {
      // A page opened directly by a link can be the first one in the navigation, with nothing to
      // go back to. It then stays open.
      if (navigationContainerRef.canGoBack()) goBack();
    });
  };
  // An undefined `isTop` counts as not pinned, so the entry offers pinning.
  const pin = isTop
    ? { key: 'botUnTop', title: st('un_push_top'), icon: PinOff, run: setPinned('bot', false) }
    : { key: 'botToTop', title: st('push_top'), icon: Pin, run: setPinned('bot', true) };
  const pinForExperts = {
    key: 'kolBotToTop',
    title: st('home_kol_trading_bot_push'),
    icon: Bot,
    run: setPinned('expert', true),
  };
  const unpinForExperts = {
    key: 'kolBotUnTop',
    title: st('un_home_kol_trading_bot_push'),
    icon: BotOff,
    run: setPinned('expert', false),
  };
  const hide = isHidden
    ? {
        key: 'unPushBotHide',
        title: st('copy_bot_un_hidden_status'),
        icon: Eye,
        // Unlike `setPinned`, this doesn't wait for the result: the label follows `isHidden` from
        // the bot's data.
        run: () => void setHidden(bot, false),
      }
    : { key: 'pushBotHide', title: st('published_hide'), icon: EyeOff, run: () => void setHidden(bot, true) };
  const deletePost = post && {
    key: 'feedDelete',
    title: st('copy_post_detail_delete'),
    icon: Trash,
    isFinal: true,
    run: remove(post.topic),
  };
  const canPinForExperts = rights.new_home_kol_trading_bot_push;
  // The order here is the order of the menu. For the experts' feed, undefined passes both
  // comparisons and gives both entries. After an accepted pin the state is true, which fails `!==
  // true`, so only unpinning is left.
  return [
    ...(rights.bot_push_top ? [pin] : []),
    ...(canPinForExperts && isPinnedForExperts !== true ? [pinForExperts] : []),
    ...(canPinForExperts && isPinnedForExperts !== false ? [unpinForExperts] : []),
    ...(rights.bot_push_hide ? [hide] : []),
    ...(deletePost && deletePermission !== 'no' ? [deletePost] : []),
  ];
};

/** For moderators, and for the author of the linked post. Renders nothing for others. */
export const PublishedBotMenu = ({ bot }: { bot: BotReference }) => {
  const st = useStr();
  const { accent } = useTheme();
  useFetchPermissionInfo();
  // Reads the cache only: the page itself loads the bot.
  const { data } = useQuery({ ...publishedBot(bot), enabled: false });
  // Contains hooks, so it has to be called before the return below, even without data.
  const entries = useEntries(bot, data ?? {});
  // Waits for the bot even if only the post could be deleted, as the pin and hide entries would
  // otherwise be built from an unknown state.
  if (!data || !entries.length) return null;
  return (
    <TouchableOpacity
      aria-label={st('published_moderate')}
      onPress={() => showActions(st('published_moderate'), entries)}
      style={{ width: 44, height: 48, alignItems: 'center', justifyContent: 'center' }}
    >
      <Ellipsis size={20} color={accent} />
    </TouchableOpacity>
  );
};
