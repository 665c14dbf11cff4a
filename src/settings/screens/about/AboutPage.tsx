/*
 * Shows the app's mark, name and version above rows that lead to documents, the network check and
 * the build details. `AboutPage` lays out the fixed rows, and `UpdateItem` adds one when the
 * version file offers an update. The documents open in the app's `webview` page, the build details
 * in a sheet.
 */
import { Pressable, Text, View } from 'react-native';
import { DebugService } from '@/base/route/DebugService';
import { navigate } from '@/base/route/navigation';
import { BuildConfig } from '@/base/texts/BuildConfig';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PageHeader } from '@/component/page/PageHeader';
import { RedDot, SettingItem, SettingItemRight } from '@/component/row/SettingItem';
import { toastError } from '@/component/toast/toast';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { Constants } from '@/platform/build/constants';
import { canUpdate, openUpdate } from '@/settings/version/openUpdate';
import { getAppVersionInfo, nameOfVersion } from '@/settings/version/versionFile';
import { manualFileName, useCloudStats as useVersionFile } from '@/settings/version/versionHooks';
import { AppMark } from '@/share/views/AppMark';
import { showBuildSheet } from './showBuildSheet';

/**
 * The host is read at each tap, not when the module loads. The slash is added here, so 'terms' is
 * passed without one and becomes `webHost` + '/terms'.
 */
const openDocument = (name: string, title: string) =>
  navigate('webview', { url: `${getHostConfig().webHost}/${name}`, title });

/** Offers the newer version that the red dot on the row "About" announces. */
const UpdateItem = () => {
  const st = useStr();
  // This file has the version for this page and the red dot. The dialog at start reads another file.
  const newest = getAppVersionInfo(useVersionFile(manualFileName));
  // The hooks stand above this return because React needs the same hooks in each render, also when
  // the row is hidden.
  if (!canUpdate(newest)) return null;
  // Nothing waits for `openUpdate`, so its failure is caught here and shown as a toast.
  return (
    <SettingItem
      title={st('about_update', { version: nameOfVersion(newest) })}
      right={
        <SettingItemRight>
          <RedDot />
        </SettingItemRight>
      }
      onPress={() => void openUpdate(newest).catch(toastError)}
    />
  );
};

/**
 * The default export is what the dynamic import in the settings area provides as the page.
 * `UpdateItem` is a separate component, so a change of the version file doesn't render the whole
 * page again.
 */
export default function AboutPage() {
  const st = useStr();
  const style = useStyle(styles);

  // `accessible={false}` keeps the mark from being a control for screen readers, as its long press
  // isn't meant for users.
  return (
    <View style={style.page}>
      <PageHeader title={st('account_setting_about')} />
      <View style={style.brand}>
        <Pressable
          // Only for developers: does nothing in builds without a debug page.
          onLongPress={DebugService.toDebugPage}
          accessible={false}
        >
          <AppMark size={72} />
        </Pressable>
        <Text style={style.name}>{BuildConfig.getAppShortName()}</Text>
        <Text style={style.version}>{st('about_version', { name: Constants.versionName })}</Text>
      </View>
      <UpdateItem />
      <SettingItem title={st('about_terms')} onPress={() => openDocument('terms', st('about_terms'))} />
      <SettingItem title={st('about_privacy')} onPress={() => openDocument('privacy', st('about_privacy'))} />
      <SettingItem title={st('network.detection.title')} onPress={() => navigate('NetworkDetectionPage')} />
      <SettingItem title={st('about_build_details')} onPress={showBuildSheet} />
    </View>
  );
}

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  brand: { alignItems: 'center', paddingTop: 32, paddingBottom: 32 },
  name: { fontSize: 20, fontWeight: '600', color: t.accent, marginTop: 16 },
  version: { fontSize: 14, color: t.secondary, marginTop: 4 },
}));
