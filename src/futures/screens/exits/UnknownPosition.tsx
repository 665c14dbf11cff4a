import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { MissingDataNotice } from '@/component/form/MissingDataNotice';
import { LoadingRing } from '@/component/loading/LoadingRing';
import { SheetFrame } from '@/component/sheet/SheetFrame';

interface Props {
  title: string;
  /** Requests the missing data again. */
  onRetry: () => void;
  onDone: () => void;
}

/**
 * Replaces the exit form while the position or its exits are unknown. With an empty form, the user could cancel existing exits
 * or set one that closes the position at once.
 */
export const UnknownPosition = ({ title, onRetry, onDone }: Props) => {
  const st = useStr();
  return (
    <SheetFrame title={title} onClose={onDone}>
      {/* A `LoadingView` would delay the sheet until the data has arrived. The notice below appears after 2 seconds. */}
      <View
        role="status"
        aria-label={st('common_loading')}
        style={{ alignItems: 'center', paddingVertical: 24 }}
      >
        <LoadingRing size={24} />
      </View>
      <MissingDataNotice text={st('error_code_FIGURE_UNKNOWN')} onRetry={onRetry} />
    </SheetFrame>
  );
};
