import { useStr } from '@/base/texts/translate';
import { MissingDataNotice } from '@/component/form/MissingDataNotice';
import { LoadingView } from '@/component/loading/LoadingView';
import { SheetFrame } from '@/component/sheet/SheetFrame';

interface Props {
  title: string;
  /** Requests the missing data again. */
  onAsk: () => void;
  onDone: () => void;
}

/**
 * Replaces the exit form while the position or its exits are unknown. With an empty form, the user could cancel existing exits
 * or set one that closes the position at once.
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
