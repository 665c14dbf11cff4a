import { navigate } from '@/base/route/navigation';
import { HorizontalTips } from '@/component/layout/HorizontalTips';
import { type MaintenanceLocation, useMaintenance } from '@/wallet/notices/maintenance';

/** Maintenance notice for an area of the app; `undefined` if there is none, or the user has closed it. */
export const useMaintenanceView = (location: MaintenanceLocation) => {
  const [notice, close] = useMaintenance(location);
  if (!notice) return undefined;
  const { content = '', link = '' } = notice;
  const open = () => navigate('webview', { url: link });
  return (
    <HorizontalTips
      text={content}
      onButtonPress={URL.canParse(link) ? open : undefined}
      closeButtonPress={close}
      style={{ marginHorizontal: 16, marginBottom: 8 }}
    />
  );
};
