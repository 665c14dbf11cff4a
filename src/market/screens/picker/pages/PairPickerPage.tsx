import { useParams } from '@/base/route/useParams';
import { SymbolPickerFuturesPage } from './SymbolPickerFuturesPage';
import SymbolPickerPage from './SymbolPickerPage';

/** Chooses a pair of the market that the opener means. */
export default function PairPickerPage() {
  return useParams('symbolPicker')?.pickFutures ? <SymbolPickerFuturesPage /> : <SymbolPickerPage />;
}
