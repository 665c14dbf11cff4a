import { useParams } from '@/base/route/useParams';
import { SymbolPickerFuturesPage } from './SymbolPickerFuturesPage';
import SymbolPickerPage from './SymbolPickerPage';

/** Page for selecting a spot or a futures pair. */
export default function PairPickerPage() {
  return useParams('symbolPicker')?.pickFutures ? <SymbolPickerFuturesPage /> : <SymbolPickerPage />;
}
