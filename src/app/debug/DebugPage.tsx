/*
 * Puts the developer tools on one page: switches, the way to the network check, the choice of
 * servers, and the log.
 */
import { NotFoundPage } from '@/app/page/NotFoundPage';
import { navigate } from '@/base/route/navigation';
import { Page } from '@/component/page/Page';
import { Constants } from '@/platform/build/constants';
import { DebugWebviewEnable, FPSViewItem, I18nSetting } from './debugSwitches';
import { DebugViewItem } from './DebugViewItem';
import { DevPage } from './DevPage';
import { EnvSwitchView } from './EnvSwitchView';
import { GrayReleaseConfig } from './GrayReleaseConfig';

/** Developer settings, only in Chinese. Not available in store builds. */
export default function DebugPage() {
  // The route is registered in every build, so the page itself must refuse. Returning here keeps
  // the tools below from being mounted at all.
  if (!Constants.debugSettingEnabled) return <NotFoundPage />;
  return (
    <Page title="Debug">
      <FPSViewItem />
      <I18nSetting />
      <DebugWebviewEnable />
      <DebugViewItem title="网络检测" action={() => navigate('NetworkDetectionPage')} />
      <GrayReleaseConfig />
      <EnvSwitchView />
      <DevPage />
    </Page>
  );
}
