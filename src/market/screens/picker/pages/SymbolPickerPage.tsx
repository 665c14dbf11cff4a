import { useRouteParams } from '@/base/route/routeHooks';
import { AllSymbolsPickerTab } from '@/market/screens/picker/AllSymbolsPickerTab';
import type { SymbolPickerParams } from '@/market/screens/picker/routes';
import { SymbolPickerBase } from './SymbolPickerBase';

export interface HostedPickerProps {
  /**
   * Set if this picker is one of two tabs of a page, for spot and for futures pairs. These are the page's parameters: `screen` is
   * the tab with which it was opened.
   */
  routeParams?: SymbolPickerParams & { screen?: AllSymbolsPickerTab };
}

/** Whether a page with two pickers was opened with the other one. `ownTab` is the tab of the picker that calls this. */
export const isOtherPickerRequested = ({ routeParams }: HostedPickerProps, ownTab: AllSymbolsPickerTab) =>
  routeParams !== undefined && 'screen' in routeParams && routeParams.screen !== ownTab;

/** Page for selecting a pair. Defaults to the spot market. */
export default function SymbolPickerPage(props: HostedPickerProps) {
  const params: SymbolPickerParams = useRouteParams();
  return (
    <SymbolPickerBase
      {...(props.routeParams ?? params)}
      // The parameter `tab`, such as "BTC", then refers to a list of the other picker, so this one opens its first list.
      disableAutoTabFocus={isOtherPickerRequested(props, AllSymbolsPickerTab.spot)}
    />
  );
}
