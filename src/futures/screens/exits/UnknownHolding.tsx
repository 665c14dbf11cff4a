import { useStr } from '@/base/texts/translate';
import { MissingDataNotice } from '@/component/form/MissingDataNotice';
import { LoadingView } from '@/component/loading/LoadingView';
import { SheetFrame } from '@/component/sheet/SheetFrame';

interface Props {
  title: string;
  /** Asks once more for what is missing. */
  onAsk: () => void;
  onDone: () => void;
}

/**
 * Stands in the place of a form while it isn't known what an exit would close, which it could do at once, or what is set: an
 * empty field would take that away.
 */
export const UnknownHolding = ({ title, onAsk, onDone }: Props) => {
  const st = useStr();
  return (
    <SheetFrame title={title} onClose={onDone}>
      <LoadingView size={24} style={{ paddingVertical: 24 }} />
      <MissingDataNotice text={st('error_code_FIGURE_UNKNOWN')} onRetry={onAsk} />
    </SheetFrame>
  );
};
