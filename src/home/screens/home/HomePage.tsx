import { useEffect } from 'react';
import { ScrollView, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useInitializedAccountInfoUserId } from '@/account/state/accountHooks';
import { accountInfo } from '@/account/state/accountInfo';
import { useIsFirstRenderDone } from '@/base/activity/useIsFirstRenderDone';
import { PerfReportKey } from '@/base/report/PerfReportKey';
import { loadTexts } from '@/base/texts/loadTexts';
import { createStyles, useStyle } from '@/base/theme/styles';
import { lazyView } from '@/component/loading/lazyView';
import { LoadErrorButton } from '@/component/loading/LoadErrorButton';
import { PerfReportTool } from '@/network/report/PerfReportTool';
import { useHomePageBonusSheet } from '@/rewards/views/useHomePageBonusSheet';
import { HomeStart } from './HomeStart';
import { HomeTop } from './HomeTop';
import { useSaveLastVisitor } from './lastVisitor';

/** Placeholder with the same layout as the list, so that nothing moves when the list replaces it. */
const placeholder = (
  <ScrollView>
    <HomeTop />
    <HomeStart />
  </ScrollView>
);

/** Loads the list with its first sections: it would render again for each one that comes later. */
const loadList = async () => {
  const [{ default: List }, { preloadStart }] = await Promise.all([
    import('./HomeList'),
    import('./HomeSections'),
  ]);
  await preloadStart(accountInfo.read().userId);
  return List;
};

const HomeList = lazyView(loadList, {
  name: 'home',
  fallback: placeholder,
  Problem: ({ onRetry }) => (
    <ScrollView>
      <HomeTop />
      <LoadErrorButton onRetry={onRetry} />
    </ScrollView>
  ),
});

/** Notice that the displayed prices are outdated. Hidden if it can't be loaded. */
const StreamNotice = lazyView(
  async () => {
    const [notice] = await Promise.all([
      import('@/market/views/placeholders/StreamNotice'),
      loadTexts('market/views/placeholders'),
    ]);
    return notice.StreamNotice;
  },
  { name: 'home' },
);

export default function HomePage() {
  const style = useStyle(styles);
  const { top } = useSafeAreaInsets();
  const { isInitialized, userId } = useInitializedAccountInfoUserId();
  // Render the page first, then load live prices.
  const isReady = useIsFirstRenderDone() && isInitialized;
  useSaveLastVisitor();
  // A link can open a sheet, which waits until the page is ready.
  useHomePageBonusSheet(!isReady);
  useEffect(() => PerfReportTool.stopTrace(PerfReportKey.LAUNCH_HOME_PAGE_SHOW), []);
  return (
    <View style={[style.page, { paddingTop: top }]}>
      {isReady ? <HomeList.View key={userId} userId={userId} /> : placeholder}
      {isReady && <StreamNotice.View />}
    </View>
  );
}

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
}));
