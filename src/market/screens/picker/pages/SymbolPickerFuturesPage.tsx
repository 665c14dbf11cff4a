import { useRouteParams } from '@/base/route/routeHooks';
import { AllSymbolsPickerTab } from '@/market/screens/picker/AllSymbolsPickerTab';
import type { SymbolPickerParams } from '@/market/screens/picker/routes';
import { SymbolPickerBase } from './SymbolPickerBase';
import { type HostedPickerProps, isOtherPickerRequested } from './SymbolPickerPage';

/**
 * Page for selecting a futures pair. `routeParams` is set if the page also contains the picker for spot pairs. If the requested
 * tab belongs to that one, this picker opens its first tab.
 */
export const SymbolPickerFuturesPage = (props: HostedPickerProps) => {
  const params: SymbolPickerParams = useRouteParams();
  return (
    <SymbolPickerBase
      {...(props.routeParams ?? params)}
      pickFutures
      disableAutoTabFocus={isOtherPickerRequested(props, AllSymbolsPickerTab.futures)}
    />
  );
};
