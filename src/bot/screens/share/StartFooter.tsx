import { useNavigation } from '@react-navigation/native';
import { useEffect, useEffectEvent, useState } from 'react';
import { Text } from 'react-native';
import { useAccountInfo, useIsLogin } from '@/account/state/accountHooks';
import { accountInfo as account } from '@/account/state/accountInfo';
import { GotoSignInOrSignUpPage } from '@/account/state/signNavigation';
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

/** Remembers a guest's tap on the button until they return with an account. Returning without one cancels it. */
export const usePendingStart = () => {
  const isFocused = usePageFocused();
  const isSignedIn = useIsLogin();
  const [isPending, setPending] = useState(false);
  useEffect(() => {
    if (isFocused) return undefined;
    // Runs when the user returns to this page.
    return () => {
      if (!account.read().userId) setPending(false);
    };
  }, [isFocused]);
  return {
    shouldStart: isPending && isFocused && isSignedIn,
    remember: () => setPending(true),
    clear: () => setPending(false),
  };
};

interface Props {
  pendingStart: ReturnType<typeof usePendingStart>;
  shareId: string;
  /** The leader's bot, with its current profit and terms for copies. */
  bot: PublishedBot;
  /** Data of the share link: the user who shared it (`user_id`, `nickname`), and the bot's record (`hm_order`). */
  info: SharedOrder;
}

// There are three ways to start a shared bot:
// - `hasForm`: the user creates a bot of their own, in a form with the leader's settings.
// - `isPosition`: the user opens a futures position of their own, in a sheet.
// - All others: the server creates a copy that follows the leader's bot.

/** Whether the user creates a bot of their own, in a form with the leader's settings. */
export const hasForm = ({ order }: PublishedBot) =>
  kindOfOrder(order) !== undefined && hasVisibleSettings(order);

/** Whether the user opens a futures position of their own, in a sheet. */
export const isPosition = ({ type, order }: PublishedBot) =>
  type === ExchangeOrderType.futuresLite && hasVisibleSettings(order);

/**
 * Footer of a shared bot's page. Its button starts the same bot with the user's money, or opens the same position. If the user
 * can't do that, a note gives the reason instead.
 */
export const StartFooter = ({ pendingStart, shareId, bot, info }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const accountInfo = useAccountInfo();
  const state = useCopyState(bot);
  // Some bots can only be copied by users whom the sharer has invited to the exchange. The server is only asked if that can matter:
  // the user is signed in, can copy the bot, and wasn't invited by the sharer.
  const mayBeInviteOnly = useIsLogin() && state === 'open' && !isInvited({ orderData: info, accountInfo });
  const { data: needsInvitation, error } = useQuery({ ...isInviteOnly(bot), enabled: mayBeInviteOnly });
  const navigation = useNavigation();
  const start = () => {
    if (isPosition(bot)) {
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
      return;
    }
    if (!hasForm(bot)) {
      // Opens the page for copies, also for guests, who sign in on top of it.
      copyBot(bot);
      return;
    }
    if (accountInfo.userId) {
      navigate('CreateBotDetails', { shareId });
      return;
    }
    // Only signed-in users can query whether the bot requires an invitation, so the form opens after that.
    pendingStart.remember();
    GotoSignInOrSignUpPage();
  };
  const noteOf = () => {
    if (state === 'own') return st('copy_own');
    if (state === 'ended') return st('copy_ended');
    if (!mayBeInviteOnly || !needsInvitation) return undefined;
    // The invitation must come from the user who shares the bot. Of a copy, `bot.leader` can be the leader that it follows.
    const sharer = isolatedName(toOptionalText(info.nickname) ?? '') || bot.leader;
    return st('shared_bot_invited', { name: sharer });
  };
  const note = noteOf();
  // If the query for the invitation fails, the form opens nevertheless: the server rejects users without one.
  const isWaiting = state === undefined || (mayBeInviteOnly && needsInvitation === undefined && !error);
  const canStartNow = pendingStart.shouldStart && !isWaiting && !note;
  const startPending = useEffectEvent(() => {
    pendingStart.clear();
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
          loading={isWaiting}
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
