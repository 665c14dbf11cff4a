import { useRouteParams } from '@/base/route/routeHooks';
import { AllSymbolsPickerTab } from '../AllSymbolsPickerTab';
import type { SymbolPickerParams } from '../routes';
import { SymbolPickerBase } from './SymbolPickerBase';
import { type HostedPickerProps, isOtherAskedFor } from './SymbolPickerPage';

/** Chooses a futures pair. */
export const SymbolPickerFuturesPage = (props: HostedPickerProps) => {
  const params: SymbolPickerParams = useRouteParams();
  return (
    <SymbolPickerBase
      {...(props.routeParams ?? params)}
      pickFutures
      disableAutoTabFocus={isOtherAskedFor(props, AllSymbolsPickerTab.futures)}
    />
  );
};
