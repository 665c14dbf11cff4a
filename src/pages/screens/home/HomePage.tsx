/*
 * Draws the home page in two stages. The header and the Unreachable view come with the first
 * render; the top for a user or guest, the sections and the stream notice follow once the page is
 * drawn and the account state is initialized. The larger parts load lazily, so they don't hold up
 * the first stage.
 */
import CircleUserRound from 'lucide-react-native/icons/circle-user-round';
import Search from 'lucide-react-native/icons/search';
import { useEffect } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useInitializedAccountInfoUserId } from '@/account/state/accountHooks';
import { GotoSignPage, GotoSignUpPage } from '@/account/state/signNavigation';
import { useIsDrawn } from '@/base/activity/useIsDrawn';
import { navigate } from '@/base/route/navigation';
import { BuildConfig } from '@/base/texts/BuildConfig';
import { loadTexts } from '@/base/texts/loadTexts';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton, VButtonType } from '@/component/button/VButton';
import { LoadFailed } from '@/component/view/LoadFailed';
import { lazyView } from '@/component/view/lazyView';
import { PerfReportKey, PerfReportTool } from '@/network/report/PerfReportTool';
import { homeSections } from './sections';
import { Unreachable } from './Unreachable';

/**
 * The fallback reserves 264 of height while the top loads, so that the sections below don't jump
 * when it appears. If loading fails, LoadFailed takes its place.
 */
const UserTop = lazyView(
  async () => {
    // The code and its texts load side by side, and the view waits for both, so it isn't drawn
    // before its texts are there. Only the module is needed from the result.
    const [top] = await Promise.all([
      import('@/pages/screens/home/UserTop'),
      loadTexts('pages/screens/home/UserTop'),
    ]);
    return top.default;
  },
  { name: 'home', fallback: <View style={{ height: 264 }} />, Problem: LoadFailed },
);

/** Without it the page is still whole. */
const StreamNotice = lazyView(
  async () => {
    // This also waits for the texts, but gives no fallback: the notice lies outside the scrolled
    // content, so no space has to be held for it there.
    const [notice] = await Promise.all([
      import('@/market/views/waiting/StreamNotice'),
      loadTexts('market/views/waiting'),
    ]);
    return notice.StreamNotice;
  },
  { name: 'home' },
);

/**
 * Part of this module, unlike UserTop, so a guest sees it without a further download. The sign-up
 * button grows into the width that the sign-in button leaves.
 */
const GuestTop = () => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View style={style.guest}>
      <Text style={style.welcome}>{st('home_welcome')}</Text>
      <View style={style.ways}>
        <VButton
          type={VButtonType.primary}
          text={st('user_center_sign_up')}
          onPress={() => GotoSignUpPage({})}
          style={{ flexGrow: 1 }}
        />
        <VButton text={st('user_center_sign_in')} onPress={() => GotoSignPage()} />
      </View>
    </View>
  );
};

export default function HomePage() {
  const st = useStr();
  const style = useStyle(styles);
  const { accent: ink } = useTheme();
  const { top } = useSafeAreaInsets();
  // A missing user id means a guest only after initialization. Without waiting for that, a
  // signed-in user could briefly see the guest's buttons.
  const { isInitialized, userId } = useInitializedAccountInfoUserId();
  // The page itself comes first, live prices right after it.
  const isReady = useIsDrawn() && isInitialized;
  // Runs once after the first render, so it measures the header stage and not the sections.
  useEffect(() => PerfReportTool.stopTrace(PerfReportKey.LAUNCH_HOME_PAGE_SHOW), []);
  // The user id is the key of UserTop, so a change of account mounts it anew and no state of the
  // previous user remains. A section without `isFor` is shown to everybody; its `height` is a
  // minimum that holds its place while it loads.
  return (
    <View style={style.page}>
      <ScrollView contentContainerStyle={[style.content, { paddingTop: top }]}>
        <View style={style.header}>
          <Text style={style.name} role="heading">
            {BuildConfig.getAppShortName()}
          </Text>
          <TouchableOpacity
            aria-label={st('home_search')}
            onPress={() => navigate('HomeSearchPage')}
            style={style.tool}
          >
            <Search size={24} color={ink} />
          </TouchableOpacity>
          <TouchableOpacity
            aria-label={st('home_account')}
            onPress={() => navigate('UserCenterPage')}
            style={style.tool}
          >
            <CircleUserRound size={24} color={ink} />
          </TouchableOpacity>
        </View>
        <Unreachable />
        {isReady && (
          <>
            {userId ? <UserTop.View key={userId} /> : <GuestTop />}
            {homeSections.map(
              ({ key, View: Section, height, isFor }) =>
                (!isFor || isFor({ userId })) && (
                  <View key={key} style={[style.section, { minHeight: height }]}>
                    <Section />
                  </View>
                ),
            )}
          </>
        )}
      </ScrollView>
      {isReady && <StreamNotice.View />}
    </View>
  );
}

/**
 * The negative margin of a section cancels the content's padding of 16, so that sections reach
 * both edges of the screen; change the two together. The automatic margin after the name pushes
 * the tools to the end, where their 24 wide icons sit flush with the padding inside a 44 wide
 * press area.
 */
const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  content: { paddingHorizontal: 16, paddingBottom: 24 },
  header: { height: 48, flexDirection: 'row', alignItems: 'center' },
  name: { marginEnd: 'auto', fontSize: 20, fontWeight: '600', color: t.accent },
  tool: { width: 44, height: 44, alignItems: 'flex-end', justifyContent: 'center' },
  guest: { paddingTop: 20, gap: 24 },
  // Two lines of equal length.
  welcome: { maxWidth: 268, fontSize: 28, lineHeight: 36, fontWeight: '600', color: t.accent },
  ways: { flexDirection: 'row', gap: 12 },
  // Sections have an edge of their own.
  section: { marginHorizontal: -16, marginTop: 16 },
}));
