import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import type { PosterData } from '@/share/poster';

/** Key of the choice "all tags"; no tag has an empty name. */
const allTags = '';

/** What the user has chosen to show on a poster. Without a choice, the poster keeps its own main figure, title and tags. */
export interface Wording {
  /** Label of the figure that is shown as the main one, such as the profit in percent instead of dollars. */
  main?: string;
  title?: string;
  /** The only tag to show, or `allTags`. */
  tag?: string;
}

const figuresOf = ({ main, alternatives = [] }: PosterData) => [...(main ? [main] : []), ...alternatives];

/** Applies the user's choices to the poster. */
export const applyWording = (data: PosterData, wording: Wording): PosterData => {
  const { title = data.title, tag = allTags } = wording;
  const tags = tag === allTags ? (data.tags ?? []) : [tag];
  return {
    ...data,
    title,
    // The user can choose a title that is also a tag, such as the pair of a bot.
    tags: tags.filter((tagName) => tagName !== title),
    main: figuresOf(data).find(({ label }) => label === wording.main) ?? data.main,
  };
};

const toChoice = (text: string) => ({ key: text, title: text });

interface Props {
  data: PosterData;
  wording: Wording;
  onChange: (wording: Wording) => void;
}

/** Lets the user choose main figure, title and tag. Each has a tab if there is more than one option. */
export const PosterTextOptions = ({ data, wording, onChange }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const [selectedField, selectField] = useState<keyof Wording>();
  const { titles = [], tags = [] } = data;
  const { title, main } = applyWording(data, wording);
  const editableTexts = [
    {
      key: 'main' as const,
      name: st('share_edit_figure'),
      choices: figuresOf(data).map(({ label }) => toChoice(label)),
      chosen: main?.label,
    },
    {
      key: 'title' as const,
      name: st('share_edit_title'),
      choices: [...new Set([data.title, ...titles])].map(toChoice),
      chosen: title,
    },
    {
      key: 'tag' as const,
      name: st('share_edit_subtitle'),
      choices: [{ key: allTags, title: tags.join(' · ') }, ...(tags.length > 1 ? tags.map(toChoice) : [])],
      chosen: wording.tag ?? allTags,
    },
  ].filter(({ choices }) => choices.length > 1);
  const activeTab = editableTexts.find(({ key }) => key === selectedField) ?? editableTexts[0];
  if (!activeTab) return null;
  return (
    <>
      <ChoicePills
        choices={activeTab.choices}
        chosen={activeTab.chosen}
        onChoose={(text) => onChange({ ...wording, [activeTab.key]: text })}
      />
      {editableTexts.length > 1 && (
        <View role="tablist" style={style.tabs}>
          {editableTexts.map(({ key, name }) => (
            <TouchableOpacity
              key={key}
              role="tab"
              aria-selected={key === activeTab.key}
              onPress={() => selectField(key)}
              style={style.tab}
            >
              <Text style={[style.name, key === activeTab.key && style.chosen]}>{name}</Text>
            </TouchableOpacity>
          ))}
        </View>
      )}
    </>
  );
};

const styles = createStyles((t) => ({
  tabs: { flexDirection: 'row', paddingHorizontal: 16 },
  tab: { flex: 1, minHeight: 44, alignItems: 'center', justifyContent: 'center' },
  name: { ...font.label, color: t.secondary },
  chosen: { fontWeight: '600', color: t.accent },
}));
