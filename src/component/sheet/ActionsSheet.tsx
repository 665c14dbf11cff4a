/*
 * Shows a menu in a sheet, one row per entry. Entries are first reordered, and the separating
 * lines are then derived from the new order, not from the order passed in. The frame's close
 * action and each row share `onDone`.
 */
import type { LucideIcon } from 'lucide-react-native';
import { Fragment } from 'react';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { SheetFrame } from './SheetFrame';

export interface SheetMenuItem {
  /**
   * Has to be unique within the sheet, as React identifies the rows by it.
   */
  key: string;
  title: string;
  icon: LucideIcon;
  /** Can't be undone. Shown in red at the end. */
  isFinal?: boolean;
  /** A line separates entries of different groups. */
  group?: number;
  run: () => void;
}

interface Props {
  title: string;
  entries: readonly SheetMenuItem[];
  /** Closes the sheet. Called before the selected action runs. */
  onDone: () => void;
}

/** A list of actions. Irreversible ones come last. */
export default function ActionsSheet({ title, entries, onDone }: Props) {
  const style = useStyle(styles);
  const { accent, error } = useTheme();
  // Both filters keep the given order: A, B (final), C becomes A, C, B. The caller's array isn't
  // changed.
  const ordered = [...entries.filter(({ isFinal }) => !isFinal), ...entries.filter(({ isFinal }) => isFinal)];
  // Groups 1, 1, 2 get one line, above the third row. Without `index > 0`, the first row would be
  // compared with undefined and could get a line too.
  return (
    <SheetFrame title={title} onClose={onDone}>
      {ordered.map(({ key, title: name, icon: Icon, isFinal = false, group, run }, index) => (
        <Fragment key={key}>
          {index > 0 && group !== ordered[index - 1]?.group && <View style={style.line} />}
          <TouchableOpacity
            onPress={() => {
              // Closing comes first, so that it can't affect a sheet that `run` opens.
              onDone();
              run();
            }}
            style={style.row}
          >
            <Icon size={20} color={isFinal ? error : accent} />
            <Text style={[style.title, isFinal && style.final]}>{name}</Text>
          </TouchableOpacity>
        </Fragment>
      ))}
    </SheetFrame>
  );
}

const styles = createStyles((t) => ({
  row: { minHeight: 52, flexDirection: 'row', alignItems: 'center', gap: 12 },
  line: { height: 1, marginVertical: 8, backgroundColor: t.divider },
  title: { flex: 1, ...font.large, color: t.accent },
  final: { color: t.error },
}));
