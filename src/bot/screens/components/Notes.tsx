import { View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ErrorText } from '@/component/text/ErrorText';

export interface Note {
  text: string;
  /** Money may be lost, or the change isn't possible. */
  isWarning?: boolean;
}

/** Consequences of a change, shown above its button. Empty notes are skipped. */
export const Notes = ({ notes }: { notes: readonly (Note | false | undefined)[] }) => {
  const style = useStyle(styles);
  const visibleNotes = notes.filter((note) => note !== undefined && note !== false);
  if (!visibleNotes.length) return null;
  return (
    <View style={style.notes}>
      {visibleNotes.map(({ text, isWarning }) => (
        <ErrorText key={text} isError={isWarning ?? false} style={[style.note, isWarning && style.warning]}>
          {text}
        </ErrorText>
      ))}
    </View>
  );
};

const styles = createStyles((t) => ({
  notes: { gap: 8 },
  note: { ...font.label, color: t.secondary },
  warning: { color: t.error },
}));
