import { type ReactNode, useEffect, useState } from 'react';
import { StatusBar, View } from 'react-native';
import { DeviceInfoProvider } from '@/account/verification/DeviceInfoContext';
import { AppProblem } from '@/app/page/AppProblem';
import { MissingSettingPage } from '@/app/page/MissingSettingPage';
import { MainRouter } from '@/app/router/MainRouter';
import { useIsFirstRenderDone } from '@/base/activity/useIsFirstRenderDone';
import { PerfReportKey } from '@/base/report/PerfReportKey';
import { useRightToLeft } from '@/base/texts/useRightToLeft';
import { useTheme } from '@/base/theme/styles';
import { saveFieldDrafts } from '@/component/form/fieldDrafts';
import { ErrorBoundary } from '@/component/loading/ErrorBoundary';
import { lazyView } from '@/component/loading/lazyView';
import { useArePagesCovered } from '@/component/overlay/coverPages';
import { PerfReportTool } from '@/network/report/PerfReportTool';
import { Report } from '@/network/report/Report';
import { Constants } from '@/platform/build/constants';
import { onReloadNeeded } from '@/platform/build/reloadNeeded';
import { restart } from '@/platform/build/restart';
import { serverOrigin } from '@/platform/build/serverOrigin';
import { touchReportProps } from '@/platform/page/onTouchOutside';
import { AppFrame } from './AppFrame';
import { Android15SafeArea, PagesSafeArea, useUpdateSafeArea } from './safeArea';
import { startApp } from './startApp';
import { StartingView } from './StartingView';

PerfReportTool.startTrace(PerfReportKey.LAUNCH_HOME_PAGE_SHOW);
PerfReportTool.startTrace(PerfReportKey.LAUNCH_HOME_PAGE_DATA_SHOW);
const started = startApp();
// `Content` handles a failed start, but only once it is mounted. Without this, browsers would report it as unhandled before.
started.catch(() => undefined);

// Browsers only: some code can't be loaded without a reload.
onReloadNeeded(() => {
  saveFieldDrafts();
  restart();
});

const retryDelay = 3000;

/** Replaces `Overlays` if its code fails to load, and retries: without it, no message or sheet can be shown. */
const TryAgain = ({ onRetry }: { onRetry: () => void }) => {
  useEffect(() => {
    const timer = setTimeout(onRetry, retryDelay);
    return () => clearTimeout(timer);
  }, [onRetry]);
  return null;
};
const Overlays = lazyView(async () => (await import('./OverlayHosts')).OverlayHosts, {
  name: 'above the pages',
  Problem: TryAgain,
});
/** A component of its own, as a change of this state would otherwise render all pages again. */
const AbovePages = () => useIsFirstRenderDone() && <Overlays.View />;

/** On Android tablets, the app has only the width of a phone: this clips pages that slide in from beyond its edge. */
const pagesStyle = { flex: 1, overflow: Constants.isAndroid ? 'hidden' : undefined } as const;

/** All pages. Screen readers skip them while a sheet or dialog is open. */
const Pages = ({ children }: { children: ReactNode }) => (
  // Always keep this view: adding or removing it would mount all pages anew.
  <View aria-hidden={useArePagesCovered() || undefined} collapsable={false} style={pagesStyle}>
    {children}
  </View>
);

const StartedApp = () => {
  const { isDark } = useTheme();
  const dir = useRightToLeft() ? 'rtl' : 'ltr';
  return (
    // Styles with start and end follow the direction of the surrounding view.
    <View {...{ dir }} {...touchReportProps} style={{ flex: 1 }}>
      <DeviceInfoProvider>
        <StatusBar barStyle={isDark ? 'light-content' : 'dark-content'} />
        <Pages>
          <PagesSafeArea>
            {serverOrigin() ? <MainRouter /> : <MissingSettingPage name="EXPO_PUBLIC_SERVER_ORIGIN" />}
          </PagesSafeArea>
        </Pages>
        <Android15SafeArea />
        <AbovePages />
      </DeviceInfoProvider>
    </View>
  );
};

const Content = () => {
  useUpdateSafeArea();
  // Start of the measurement until the first price arrives.
  useEffect(() => Report.customReport({ op: 'TickerPerf', type: 'APP', params: [] }), []);
  const [state, setState] = useState<'starting' | 'started' | 'failed'>('starting');
  useEffect(() => {
    void started.then(
      () => setState('started'),
      () => setState('failed'),
    );
  }, []);
  if (state === 'starting') return <StartingView />;
  if (state === 'failed') return <AppProblem isLoadError onRetry={restart} />;
  return (
    <ErrorBoundary name="app" Problem={AppProblem} onRetry={restart}>
      <StartedApp />
    </ErrorBoundary>
  );
};

/**
 * The whole app. `startApp` runs as soon as this file is loaded. Until it has finished, `Content` shows a starting view, and then
 * the pages, with sheets and messages above them. `AppFrame` measures the safe area meanwhile, as pages would otherwise have to
 * wait for it.
 */
export const App = () => (
  <AppFrame>
    <Content />
  </AppFrame>
);
