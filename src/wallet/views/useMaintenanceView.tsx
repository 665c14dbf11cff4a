import { navigate } from '@/base/route/navigation';
import { HorizontalTips } from '@/component/layout/HorizontalTips';
import { type MaintenanceLocation, useMaintenance } from '@/wallet/notices/maintenance';

/**
 * The bar that announces work on a part of the exchange; nothing where there is none, or the user has closed it. Nobody can
 * tell from its words whom it doesn't concern.
 */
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
