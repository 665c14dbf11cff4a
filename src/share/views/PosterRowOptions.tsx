/*
 * Shows a sheet with a checkbox for each optional row and reports the new selection after each
 * tap. A tap computes the next list of titles, stores it for the checkboxes and passes the same
 * list to the caller, so a poster behind the sheet can follow at once. Closing the sheet hands
 * over nothing further.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { CheckboxIcon } from '@/component/choice/CheckboxIcon';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import type { PosterRow } from '@/share/poster';

interface Props {
  choices: readonly PosterRow[];
  /** Titles of the rows selected at first. */
  initialTitles: readonly string[];
  /** Called after each tap, with the titles of all selected rows. */
  onChange: (selected: readonly string[]) => void;
  /**
   * Closes the sheet. It gets no selection, since `onChange` has already reported it, and it
   * doesn't undo the taps.
   */
  onDone: () => void;
}

/** Lets the user select additional rows of a poster. */
export const PosterRowOptions = ({ choices, initialTitles, onChange, onDone }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  // The sheet is opened once with fixed props, so it keeps the selection itself.
  const [selected, setSelected] = useState(initialTitles);
  const toggle = (title: string) => {
    // Builds a new array, because React skips the update if state keeps the same reference. With A
    // and B selected, tapping A gives [B], and tapping it again gives [B, A]: the order is that of
    // the taps, not of `choices`.
    const newSelection = selected.includes(title)
      ? selected.filter((selectedTitle) => selectedTitle !== title)
      : [...selected, title];
    setSelected(newSelection);
    // Passes the new list, because `selected` still holds the old one until the next render.
    onChange(newSelection);
  };
  return (
    <SheetFrame title={st('share_settings')} onClose={onDone}>
      <View style={style.rows}>
        {choices.map(({ title }) => {
          // Rows are identified by title alone, so titles within `choices` have to differ.
          const isOn = selected.includes(title);
          return (
            <TouchableOpacity
              key={title}
              role="checkbox"
              aria-checked={isOn}
              aria-label={title}
              onPress={() => toggle(title)}
              style={[style.row, isOn && style.selected]}
            >
              <Text numberOfLines={1} style={style.title}>
                {title}
              </Text>
              <CheckboxIcon isOn={isOn} />
            </TouchableOpacity>
          );
        })}
      </View>
    </SheetFrame>
  );
};

/**
 * The border has the same width in both states and changes just its color, so selecting a row
 * doesn't move its content.
 */
const styles = createStyles((t) => ({
  rows: { gap: 8 },
  row: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
    paddingHorizontal: 12,
    borderWidth: 1,
    borderRadius: corner.control,
    borderColor: t.divider,
  },
  selected: { borderColor: t.accent },
  title: { flexShrink: 1, ...font.body, fontWeight: '600', color: t.accent },
}));
