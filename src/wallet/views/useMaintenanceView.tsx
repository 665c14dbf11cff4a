import { navigate } from '@/base/route/navigation';
import { HorizontalTips } from '@/component/view/HorizontalTips';
import { useQuery } from '@/network/query/useQuery';
import { chainCoins } from '../coins/chainCoins';
import { isAboutCoin } from '../notices/coinAlerts';
import { type MaintenanceLocation, useMaintenance } from '../notices/maintenance';

/**
 * The bar that announces work on a part of the exchange; nothing where there is none, or the user has closed it. The page
 * of a coin has no room for what concerns others.
 */
export const useMaintenanceView = (location: MaintenanceLocation, coin?: string) => {
  const [notice, close] = useMaintenance(location);
  const { data: rows, isLoading } = useQuery({ ...chainCoins, enabled: coin !== undefined });
  if (!notice) return undefined;
  const { content = '', link = '' } = notice;
  if (coin !== undefined && (isLoading || !isAboutCoin(content, coin, rows ?? []))) return undefined;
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
