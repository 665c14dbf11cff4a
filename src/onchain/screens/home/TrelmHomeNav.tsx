/*
 * Draws the bar at the top of the wallet: the profile button, the two tabs, and buttons for
 * messages and support. The wallet tab is permanently marked as selected, because this bar belongs
 * to the wallet; pressing the other tab switches the root page instead of changing any state here.
 * Avatar, sign-in state and unread count come from hooks, so the bar follows the account without
 * props. Signed-out users keep everything but the messages button.
 */
import Bell from 'lucide-react-native/icons/bell';
import LifeBuoy from 'lucide-react-native/icons/life-buoy';
import UserRound from 'lucide-react-native/icons/user-round';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAccountAvatar, useAccountInfoUserId } from '@/account/state/accountHooks';
import { DebugService } from '@/base/route/DebugService';
import { interceptorSwitchRoot } from '@/base/route/interceptorSwitchRoot';
import { navigate } from '@/base/route/navigation';
import { BuildConfig } from '@/base/texts/BuildConfig';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { useUnreadCount } from '@/community/messages/useUnreadCount';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { RoundImageView } from '@/component/picture/RoundImageView';
import { ShrinkingText } from '@/component/text/ShrinkingText';

/**
 * A component of its own, so a new unread count re-renders only the dot and not the whole bar. It
 * is mounted inside the messages button, so the count is read only for signed-in users. A count of
 * 0 shows nothing.
 */
const Unread = () => {
  const style = useStyle(styles);
  return useUnreadCount() ? <View style={style.dot} /> : null;
};

// The callback is for pages other than the two home pages, so it is never called here.
const toExchange = () => interceptorSwitchRoot('main', () => {});

/** Header of the wallet, with the user's profile and tabs for exchange and wallet. */
export const TrelmHomeNav = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent, secondary } = useTheme();
  // Applied as a margin, as the bar has a fixed height of 52 that padding would reduce. With an
  // inset of 47, the bar covers 47 to 99.
  const { top } = useSafeAreaInsets();
  const avatar = useAccountAvatar();
  // Only an undefined user id counts as signed out.
  const isSignedIn = useAccountInfoUserId() !== undefined;
  // Both sides keep the same width even if they hold a different number of buttons, which keeps
  // the tabs in the middle of the bar. The selected tab is a plain view, as pressing it would lead
  // nowhere new.
  return (
    <View style={[style.bar, { marginTop: top }]}>
      <View style={style.side}>
        <TouchableOpacity
          aria-label={st('onchain_account')}
          onPress={() => navigate('UserCenterPage')}
          // Does nothing in builds without a developer page.
          onLongPress={DebugService.toDebugPage}
          style={style.tool}
        >
          {avatar ? (
            <RoundImageView size={28} source={avatar} />
          ) : (
            <View style={style.avatarPlaceholder}>
              <UserRound size={16} color={secondary} />
            </View>
          )}
        </TouchableOpacity>
      </View>
      <View role="tablist" style={style.rootTabs}>
        <TouchableOpacity
          role="tab"
          aria-selected={false}
          hitSlop={6}
          onPress={toExchange}
          style={style.rootTab}
        >
          <ShrinkingText maxFontSizeMultiplier={1.2} style={style.name}>
            {BuildConfig.getAppShortName()}
          </ShrinkingText>
        </TouchableOpacity>
        <View role="tab" aria-selected style={[style.rootTab, style.selectedTab]}>
          <ShrinkingText maxFontSizeMultiplier={1.2} style={[style.name, style.selectedName]}>
            {st('onchain_wallet')}
          </ShrinkingText>
        </View>
      </View>
      <View style={[style.side, style.end]}>
        {isSignedIn && (
          <TouchableOpacity
            aria-label={st('word_messages')}
            onPress={() => navigate('NotificationCenterDetailListPage')}
            style={style.tool}
          >
            <Bell size={20} color={accent} />
            <Unread />
          </TouchableOpacity>
        )}
        <TouchableOpacity
          aria-label={st('word_support')}
          onPress={() => navigate('CustomSupport')}
          style={style.tool}
        >
          <LifeBuoy size={20} color={accent} />
        </TouchableOpacity>
      </View>
    </View>
  );
};

/**
 * A side is 88 wide, exactly two tools of 44, so a third tool needs a wider side on both ends. The
 * tabs take the remaining width up to 200, and automatic margins centre them beyond that: a screen
 * of 430 leaves 430 - 16 - 176 = 238, so 19 stay free on each side. On a screen of 360, the tabs
 * shrink to 168, which is why their names use shrinking text with limited font scaling. The dot is
 * positioned with `end`, so it changes sides in right-to-left layouts.
 */
const styles = createStyles((t) => ({
  bar: { height: 52, flexDirection: 'row', alignItems: 'center', paddingHorizontal: 8 },
  side: { width: 88, flexDirection: 'row' },
  end: { justifyContent: 'flex-end' },
  tool: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  avatarPlaceholder: {
    width: 28,
    height: 28,
    borderRadius: 14,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.fill,
  },
  dot: {
    position: 'absolute',
    top: 10,
    end: 10,
    width: 8,
    height: 8,
    borderRadius: 4,
    backgroundColor: t.error,
  },
  rootTabs: {
    flex: 1,
    flexDirection: 'row',
    maxWidth: 200,
    marginHorizontal: 'auto',
    padding: 2,
    borderRadius: 10,
    backgroundColor: t.fill,
  },
  rootTab: {
    flex: 1,
    minHeight: 30,
    paddingHorizontal: 6,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: corner.control,
  },
  selectedTab: { backgroundColor: t.isDark ? t.frame : t.card },
  name: { ...font.body, fontWeight: '600', color: t.secondary },
  selectedName: { color: t.accent },
}));
