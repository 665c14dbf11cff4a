import { useRouteParams } from '@/base/route/routeHooks';
import { AllSymbolsPickerTab } from '@/market/screens/picker/AllSymbolsPickerTab';
import type { SymbolPickerParams } from '@/market/screens/picker/routes';
import { SymbolPickerBase } from './SymbolPickerBase';

export interface HostedPickerProps {
  /** Parameters of a page that contains two pickers. `screen` is the requested one. */
  routeParams?: SymbolPickerParams & { screen?: AllSymbolsPickerTab };
}

/** Whether a page with two pickers was opened for the other one. `ownTab` is the tab of the picker that calls this. */
export const isOtherPickerRequested = ({ routeParams }: HostedPickerProps, ownTab: AllSymbolsPickerTab) =>
  routeParams !== undefined && 'screen' in routeParams && routeParams.screen !== ownTab;

/** Page for selecting a pair. Defaults to the spot market. */
export default function SymbolPickerPage(props: HostedPickerProps) {
  const params: SymbolPickerParams = useRouteParams();
  return (
    <SymbolPickerBase
      {...(props.routeParams ?? params)}
      // The requested initial tab then belongs to the other picker.
      disableAutoTabFocus={isOtherPickerRequested(props, AllSymbolsPickerTab.spot)}
    />
  );
}
