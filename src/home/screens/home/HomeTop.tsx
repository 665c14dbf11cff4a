/*
 * Draws the home header: the app's name, a row of icon buttons and, below them, the notice about
 * failed server time. Search and account are there for everybody, while the scanner and the
 * messages need a user id. The buttons share one component, which can carry a badge on top of its
 * icon.
 */
import type { LucideIcon } from 'lucide-react-native';
import Bell from 'lucide-react-native/icons/bell';
import CircleUserRound from 'lucide-react-native/icons/circle-user-round';
import ScanLine from 'lucide-react-native/icons/scan-line';
import Search from 'lucide-react-native/icons/search';
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { useIsFirstRenderDone } from '@/base/activity/useIsFirstRenderDone';
import { navigate } from '@/base/route/navigation';
import { BuildConfig } from '@/base/texts/BuildConfig';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { lazyView } from '@/component/loading/lazyView';
import { openScanner } from './openScanner';
import { ServerUnreachableNotice } from './ServerUnreachableNotice';

/** Loaded after the first render. Hidden if it can't be loaded. */
const UnreadCount = lazyView(async () => (await import('./UnreadCount')).UnreadCount, { name: 'home' });

interface ToolProps {
  label: string;
  icon: LucideIcon;
  onPress: () => void;
  /**
   * Drawn after the icon in the same button. `false` is fine too, as React renders nothing for it.
   */
  badge?: ReactNode;
}

/**
 * `icon` is renamed to `Icon` because JSX takes lower-case tags for built-in elements.
 */
const Tool = ({ label, icon: Icon, onPress, badge }: ToolProps) => {
  const { accent } = useTheme();
  return (
    <TouchableOpacity onPress={onPress} style={useStyle(styles).tool}>
      {/* The label belongs to the icon, so that screen readers read the badge after it. */}
      <View role="img" aria-label={label}>
        <Icon size={24} color={accent} />
      </View>
      {badge}
    </TouchableOpacity>
  );
};

/** Header of the home page. */
export const HomeTop = () => {
  const st = useStr();
  const style = useStyle(styles);
  // Until this is true, `badge` is `false` and the bell appears without its count, so the header
  // doesn't wait for the code of the badge.
  const isDrawn = useIsFirstRenderDone();
  const isSignedIn = useAccountInfoUserId() !== undefined;
  return (
    <View style={style.top}>
      <View style={style.header}>
        <Text numberOfLines={1} style={style.name} role="heading" aria-level={1}>
          {BuildConfig.getAppShortName()}
        </Text>
        <Tool label={st('home_search')} icon={Search} onPress={() => navigate('HomeSearchPage')} />
        {isSignedIn && (
          <>
            <Tool label={st('word_scan_a_code')} icon={ScanLine} onPress={openScanner} />
            <Tool
              label={st('word_messages')}
              icon={Bell}
              onPress={() => navigate('NotificationCenterPage')}
              badge={isDrawn && <UnreadCount.View />}
            />
          </>
        )}
        <Tool label={st('word_account')} icon={CircleUserRound} onPress={() => navigate('UserCenterPage')} />
      </View>
      <ServerUnreachableNotice />
    </View>
  );
};

/**
 * A 24 wide icon in a 44 wide button leaves (44 - 24) / 2 = 10 on each side, which is the margin
 * of -10 in `header`; change them together. Shrinking is weighted by width: if a name of 100 and
 * four buttons of 44 are 20 too wide, the weights are 100 × 100 = 10000 and 4 × 44 = 176, so the
 * name gives up about 19.7 of the 20. The automatic margin of `name` pushes the buttons to the end
 * of the row.
 */
const styles = createStyles((t) => ({
  top: { paddingHorizontal: 16 },
  // The negative margin aligns the last icon with the content below, as its button is wider.
  header: { height: 48, flexDirection: 'row', alignItems: 'center', marginEnd: -10 },
  // In very narrow windows, such as zoomed ones, the name shrinks first.
  name: { flexShrink: 100, marginEnd: 'auto', fontSize: 20, fontWeight: '600', color: t.accent },
  tool: { width: 44, flexShrink: 1, height: 44, alignItems: 'center', justifyContent: 'center' },
}));
