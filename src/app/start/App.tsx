import { Fragment, type ReactNode, useEffect, useState } from 'react';
import { Platform, StatusBar, View } from 'react-native';
import { SafeAreaProvider, useSafeAreaFrame, useSafeAreaInsets } from 'react-native-safe-area-context';
import { DeviceInfoProvider } from '@/account/verification/DeviceInfoContext';
import { AppProblem } from '@/app/page/AppProblem';
import { MissingSettingPage } from '@/app/page/MissingSettingPage';
import { MainRouter } from '@/app/router/MainRouter';
import { useIsDrawn } from '@/base/activity/useIsDrawn';
import { useRightToLeft } from '@/base/texts/useRightToLeft';
import { useTheme } from '@/base/theme/styles';
import { keepTexts } from '@/component/form/keptTexts';
import { Boundary } from '@/component/loading/Boundary';
import { lazyView } from '@/component/loading/lazyView';
import { useArePagesCovered } from '@/component/overlay/coverPages';
import { PerfReportKey, PerfReportTool } from '@/network/report/PerfReportTool';
import { Report } from '@/network/report/Report';
import { Constants, setEdges } from '@/platform/build/constants';
import { onNewBuild } from '@/platform/build/newBuild';
import { restart } from '@/platform/build/restart';
import { serverOrigin } from '@/platform/build/serverOrigin';
import { Android15SafeArea } from './Android15SafeArea';
import { AppFrame } from './AppFrame';
import { startApp } from './startApp';
import { StartingView } from './StartingView';

PerfReportTool.startTrace(PerfReportKey.LAUNCH_HOME_PAGE_SHOW);
PerfReportTool.startTrace(PerfReportKey.LAUNCH_HOME_PAGE_DATA_SHOW);
const started = startApp();
// The first view tells of a failure. One that comes before this view would else count as unhandled.
started.catch(() => undefined);

/** Android tells how far its bars reach into this very place: above the strip, pages need no room of their own. */
const PagesPlace = Constants.isAndroid ? SafeAreaProvider : Fragment;

onNewBuild(() => {
  keepTexts();
  restart();
});

const retryGap = 3000;

/** Without them no message and no sheet could be seen: they are asked for until they come. */
const TryAgain = ({ onRetry }: { onRetry: () => void }) => {
  useEffect(() => {
    const timer = setTimeout(onRetry, retryGap);
    return () => clearTimeout(timer);
  }, [onRetry]);
  return null;
};
const AbovePages = lazyView(async () => (await import('./AbovePages')).AbovePages, {
  name: 'above the pages',
  Problem: TryAgain,
});

/** On a tablet, pages that come from the side aren't seen beside the app. */
const pagesPlace = { flex: 1, overflow: Constants.isAndroid ? 'hidden' : undefined } as const;

/** All pages. Screen readers pass them over while a sheet or a dialog lies above. */
const Pages = ({ children }: { children: ReactNode }) => (
  // Always the same one view around the pages: in another place of the tree, they would begin anew.
  <View aria-hidden={useArePagesCovered() || undefined} collapsable={false} style={pagesPlace}>
    {children}
  </View>
);

const StartedApp = () => {
  const { isDark } = useTheme();
  const isDrawn = useIsDrawn();
  const dir = useRightToLeft() ? 'rtl' : 'ltr';
  return (
    // Styles that tell start and end follow the direction of the view around them.
    <View {...{ dir }} style={{ flex: 1 }}>
      <DeviceInfoProvider>
        <StatusBar barStyle={isDark ? 'light-content' : 'dark-content'} />
        <Pages>
          <PagesPlace>
            {serverOrigin() ? <MainRouter /> : <MissingSettingPage name="EXPO_PUBLIC_SERVER_ORIGIN" />}
          </PagesPlace>
        </Pages>
        <Android15SafeArea />
        {isDrawn && <AbovePages.View />}
      </DeviceInfoProvider>
    </View>
  );
};

/** Sheets stand above the pages, and go by the edges of the upright screen. */
const useEdges = () => {
  const { top, bottom } = useSafeAreaInsets();
  const { width, height } = useSafeAreaFrame();
  const isUpright = height > width;
  useEffect(() => {
    if (isUpright && Platform.OS !== 'web') setEdges({ top, bottom });
  }, [isUpright, top, bottom]);
};

const Content = () => {
  useEdges();
  // The first prices are timed from here.
  useEffect(() => Report.customReport({ op: 'TickerPerf', type: 'APP', params: [] }), []);
  const [state, setState] = useState<'starting' | 'started' | 'failed'>('starting');
  useEffect(() => {
    void started.then(
      () => setState('started'),
      () => setState('failed'),
    );
  }, []);
  if (state === 'starting') return <StartingView />;
  if (state === 'failed') return <AppProblem onRetry={restart} />;
  return (
    <Boundary name="app" Problem={AppProblem} onRetry={restart}>
      <StartedApp />
    </Boundary>
  );
};

/** The screen's edges are measured while the app starts: its pages would wait for them otherwise. */
export const App = () => (
  <AppFrame>
    <Content />
  </AppFrame>
);
