/*
 * Lets the user edit a draft of the selected options, one radio group per section. Presses change
 * only the local state, and the caller hears of them through `onConfirm` when the confirm button
 * is pressed. Cancelling or closing calls `onDone` alone, which drops the draft.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { BottomButtonItem } from './BottomButtonItem';

/**
 * `key` must be unique among the sections, because it identifies both the group and its entry in
 * the confirmed record. Choice keys need to be unique only within their section.
 */
export interface FilterSection {
  key: string;
  title: string;
  choices: readonly { key: string; title: string }[];
  /** Key of the current choice. */
  chosen: string;
}

export interface FilterChoice {
  sections: readonly FilterSection[];
  /** Called with the selected option of each section, by key. */
  onConfirm: (selectedOptions: Record<string, string>) => void;
}

interface Props extends FilterChoice {
  /** Closes the sheet, also on cancel. */
  onDone: () => void;
}

/** Sheet with filters and sort orders, one option per section. */
export default function FilterSheet({ sections, onConfirm, onDone }: Props) {
  const st = useStr();
  const style = useStyle(styles);
  // The initial options are read on the first render only; later changes of `sections` don't reset
  // the draft. Sections the user never touches keep their `chosen` key, so the confirmed record is
  // complete.
  const [selectedOptions, setSelectedOptions] = useState<Record<string, string>>(() =>
    Object.fromEntries(sections.map((section) => [section.key, section.chosen])),
  );
  const confirm = () => {
    onConfirm(selectedOptions);
    onDone();
  };
  return (
    <SheetFrame
      title={st('title_filter')}
      onClose={onDone}
      actions={[
        { text: st('button_cancel'), onPress: onDone },
        { text: st('onchain_filter_show'), onPress: confirm },
      ]}
    >
      {sections.map(({ key, title, choices }) => (
        <View key={key} role="radiogroup" aria-label={title} style={style.group}>
          <Text style={style.title}>{title}</Text>
          <View style={style.choices}>
            {choices.map((choice) => (
              <BottomButtonItem
                key={choice.key}
                text={choice.title}
                isSelect={choice.key === selectedOptions[key]}
                onPress={() => setSelectedOptions((last) => ({ ...last, [key]: choice.key }))}
                style={choices.length > 4 ? style.third : style.share}
              />
            ))}
          </View>
        </View>
      ))}
    </SheetFrame>
  );
}

/**
 * With up to four choices the pills share the row by text width. From five on, `third` sets a
 * minimum of 30%: three pills take 90% and leave room for the two gaps, a fourth would need 120%
 * and wraps.
 */
const styles = createStyles((t) => ({
  group: { paddingTop: 8, paddingBottom: 20, gap: 12 },
  title: { ...font.body, fontWeight: '600', color: t.accent },
  choices: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  share: { flexGrow: 1 },
  third: { flexGrow: 1, minWidth: '30%' },
}));
