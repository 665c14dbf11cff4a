import { useNavigation } from '@react-navigation/native';
import { useEffect, useEffectEvent, useState } from 'react';
import { Text } from 'react-native';
import { useAccountInfo, useIsLogin } from '@/account/state/accountHooks';
import { accountInfo as account } from '@/account/state/accountInfo';
import { GotoSignInOrSignUpPage, type SignNavigation } from '@/account/state/signNavigation';
import { usePageFocused } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { loadTexts } from '@/base/texts/loadTexts';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { isLeaderShareUnchanged } from '@/bot/copy/agreedShare';
import type { SharedOrder } from '@/bot/create/sharedOrder';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { copyBot } from '@/bot/screens/copy/copyBot';
import { useCopyState } from '@/bot/screens/copy/useCopyState';
import { kindOfOrder } from '@/bot/screens/create/botKinds';
import { hasVisibleSettings, IsInvitedUser as isInvited, isInviteOnly } from '@/bot/share/sharedBot';
import { isolatedName } from '@/community/people/isolatedName';
import { VButton, VButtonType } from '@/component/button/VButton';
import { PageFooter } from '@/component/page/PageFooter';
import { showErrorToast } from '@/component/toast/toast';
import { toOptionalText } from '@/network/answer/fields';
import { useQuery } from '@/network/query/useQuery';

// There are three ways to start a shared bot:
// - `hasForm`: the user creates a bot of their own, in a form with the leader's settings. Guests sign in first. The form then opens
//   without another tap (`usePendingStart`).
// - `isPosition`: the user opens a futures position of their own, in a sheet. Guests sign in first, and tap the button again.
// - All others: the server creates a copy that follows the leader's bot. The page for copies also opens for guests, who sign in on
//   top of it.

/** Remembers a guest's tap on the button until they return with an account. Returning without one cancels it. */
export const usePendingStart = () => {
  const isFocused = usePageFocused();
  const isSignedIn = useIsLogin();
  const [isPending, setPending] = useState(false);
  useEffect(() => {
    if (isFocused) return undefined;
    const onReturn = () => {
      if (!account.read().userId) setPending(false);
    };
    // As a cleanup, it is called when the page gets the focus again.
    return onReturn;
  }, [isFocused]);
  return {
    shouldStart: isPending && isFocused && isSignedIn,
    remember: () => setPending(true),
    clear: () => setPending(false),
  };
};

interface Props {
  /** Kept by the page: after a guest has signed in, the bot is loaded again, and this footer is mounted anew. */
  pendingStart: ReturnType<typeof usePendingStart>;
  shareId: string;
  /** The leader's bot, with its current profit and terms for copies. */
  bot: PublishedBot;
  /** Data of the share link: the user who shared it (`user_id`, `nickname`), and the bot's record (`hm_order`). */
  info: SharedOrder;
}

/** Whether the user creates a bot of their own, in a form with the leader's settings. */
export const hasForm = ({ order }: PublishedBot) =>
  kindOfOrder(order) !== undefined && hasVisibleSettings(order);

/** Whether the user opens a futures position of their own, in a sheet. */
export const isPosition = ({ type, order }: PublishedBot) =>
  type === ExchangeOrderType.futuresLite && hasVisibleSettings(order);

const openPosition = (bot: PublishedBot, info: SharedOrder, navigation: SignNavigation) =>
  void Promise.all([import('@/futures/screens/open/openers'), loadTexts('futures')]).then(
    ([{ openSharedPosition }]) =>
      openSharedPosition(
        info.hm_order,
        {
          share: bot.leaderShare,
          isLeaderShareUnchanged: () => isLeaderShareUnchanged(bot, bot.leaderShare),
          name: bot.leader,
          avatar: bot.avatar,
        },
        navigation,
      ),
    showErrorToast,
  );

/**
 * Some bots and positions can only be started by users whom the sharer has invited to the exchange. Returns whether the user lacks
 * this invitation, and `undefined` while loading.
 */
const useLacksInvitation = (
  bot: PublishedBot,
  info: SharedOrder,
  { canStart }: { canStart: boolean },
): boolean | undefined => {
  const accountInfo = useAccountInfo();
  // Only signed-in users can query this, so guests are checked after they have signed in.
  const needsCheck = useIsLogin() && canStart && !isInvited({ orderData: info, accountInfo });
  const { data: isInvitationRequired, error } = useQuery({ ...isInviteOnly(bot), enabled: needsCheck });
  if (!needsCheck) return false;
  // If the query fails, the user can try nevertheless: the server rejects users without an invitation.
  return isInvitationRequired ?? (error ? false : undefined);
};

/**
 * Footer of a shared bot's page. Its button starts the same bot with the user's money, or opens the same position. If the user
 * can't do that, a note gives the reason instead.
 */
export const StartFooter = ({ pendingStart, shareId, bot, info }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { userId } = useAccountInfo();
  const state = useCopyState(bot);
  const lacksInvitation = useLacksInvitation(bot, info, { canStart: state === 'open' });
  const navigation = useNavigation();
  const openForm = () => {
    if (userId) {
      navigate('CreateBotDetails', { shareId });
      return;
    }
    pendingStart.remember();
    GotoSignInOrSignUpPage();
  };
  const start = () => {
    if (isPosition(bot)) openPosition(bot, info, navigation);
    else if (hasForm(bot)) openForm();
    else copyBot(bot);
  };
  const noteOf = () => {
    if (state === 'own') return st('copy_own');
    if (state === 'ended') return st('copy_ended');
    if (!lacksInvitation) return undefined;
    // The invitation must come from the user who shares the bot. Of a copy, `bot.leader` can be the leader that it follows.
    const sharer = isolatedName(toOptionalText(info.nickname) ?? '') || bot.leader;
    return st('shared_bot_invited', { name: sharer });
  };
  const note = noteOf();
  const isLoading = state === undefined || lacksInvitation === undefined;
  const canStartNow = pendingStart.shouldStart && !isLoading && !note;
  const startPending = useEffectEvent(() => {
    pendingStart.clear();
    // Usually opens the form. But signing in has loaded the bot again: if its leader has hidden the settings since, it can only be
    // copied.
    start();
  });
  useEffect(() => {
    if (canStartNow) startPending();
  }, [canStartNow]);
  return (
    <PageFooter>
      {note ? (
        <Text style={style.note}>{note}</Text>
      ) : (
        <VButton
          type={VButtonType.primary}
          block
          loading={isLoading}
          text={st(isPosition(bot) ? 'shared_position_start' : 'shared_bot_start')}
          onPress={start}
        />
      )}
    </PageFooter>
  );
};

const styles = createStyles((t) => ({
  note: { ...font.body, color: t.secondary, textAlign: 'center' },
}));
