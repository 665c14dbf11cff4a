import { useRouteParams } from '@/base/route/routeHooks';
import { AllSymbolsPickerTab } from '@/market/screens/picker/AllSymbolsPickerTab';
import type { SymbolPickerParams } from '@/market/screens/picker/routes';
import { SymbolPickerBase } from './SymbolPickerBase';

export interface HostedPickerProps {
  /** From a page that holds this picker beside another one, and says in `screen` which of them was asked for. */
  routeParams?: SymbolPickerParams & { screen?: AllSymbolsPickerTab };
}

export const isOtherAskedFor = ({ routeParams }: HostedPickerProps, own: AllSymbolsPickerTab) =>
  routeParams !== undefined && 'screen' in routeParams && routeParams.screen !== own;

/** Chooses a pair, of the spot market unless the opener asks for futures. */
export default function SymbolPickerPage(props: HostedPickerProps) {
  const params: SymbolPickerParams = useRouteParams();
  return (
    <SymbolPickerBase
      {...(props.routeParams ?? params)}
      disableAutoTabFocus={isOtherAskedFor(props, AllSymbolsPickerTab.spot)}
    />
  );
}
