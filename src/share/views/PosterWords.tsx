/*
 * Lets the user replace a poster's main figure, title and tags, and applies these choices to its
 * data. The choices live with the caller: a tap on a pill sends a new `Wording` through
 * `onChange`, and it has to come back as a prop to show. `reworded` is used here as well, so the
 * marked pills agree with the poster that it produces. Local state holds just the open tab.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import type { PosterData } from '@/share/poster';

/** No tag is called so. */
const allTags = '';

/** What the owner of a poster put in the place of its own words. */
export interface Wording {
  /** The label of the large figure. */
  main?: string;
  title?: string;
  tag?: string;
}

/**
 * The poster's own figure comes first. Without one, the list consists of `others`.
 */
const figuresOf = ({ main, others = [] }: PosterData) => [...(main ? [main] : []), ...others];

/** The poster with its owner's choices. */
export const reworded = (data: PosterData, wording: Wording): PosterData => {
  const { title = data.title, tag = allTags } = wording;
  const tags = tag === allTags ? (data.tags ?? []) : [tag];
  // A tag equal to the title is dropped: title "ETH/USDT" with tags "ETH/USDT" and "Long" leaves
  // "Long". An unknown or missing label falls back to the poster's own figure.
  return {
    ...data,
    title,
    tags: tags.filter((one) => one !== title),
    main: figuresOf(data).find(({ label }) => label === wording.main) ?? data.main,
  };
};

/**
 * The text serves as key too, so the chosen key can be stored in `Wording` directly.
 */
const asChoice = (text: string) => ({ key: text, title: text });

interface Props {
  data: PosterData;
  wording: Wording;
  onChange: (wording: Wording) => void;
}

/** What can stand in a poster's places: a tab for each place with a choice. */
export const PosterWords = ({ data, wording, onChange }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const [chosenPlace, setPlace] = useState<keyof Wording>();
  const { titles = [], tags = [] } = data;
  const { title, main } = reworded(data, wording);
  // Places with fewer than two choices are filtered out. Two tags give three choices, the joined
  // text and each tag; a single tag gives one, so its tab disappears. The `Set` removes a title
  // that repeats the poster's own.
  const places = [
    {
      key: 'main' as const,
      name: st('share_edit_figure'),
      choices: figuresOf(data).map(({ label }) => asChoice(label)),
      chosen: main?.label,
    },
    {
      key: 'title' as const,
      name: st('share_edit_title'),
      choices: [...new Set([data.title, ...titles])].map(asChoice),
      chosen: title,
    },
    {
      key: 'tag' as const,
      name: st('share_edit_subtitle'),
      choices: [{ key: allTags, title: tags.join(' · ') }, ...(tags.length > 1 ? tags.map(asChoice) : [])],
      chosen: wording.tag ?? allTags,
    },
  ].filter(({ choices }) => choices.length > 1);
  // Falls back to the first place before a tab is tapped, and also if the chosen place no longer
  // has a choice.
  const place = places.find(({ key }) => key === chosenPlace) ?? places[0];
  if (!place) return null;
  return (
    <>
      <ChoicePills
        choices={place.choices}
        chosen={place.chosen}
        onChoose={(text) => onChange({ ...wording, [place.key]: text })}
      />
      {places.length > 1 && (
        <View role="tablist" style={style.places}>
          {places.map(({ key, name }) => (
            <TouchableOpacity
              key={key}
              role="tab"
              aria-selected={key === place.key}
              onPress={() => setPlace(key)}
              style={style.place}
            >
              <Text style={[style.name, key === place.key && style.chosen]}>{name}</Text>
            </TouchableOpacity>
          ))}
        </View>
      )}
    </>
  );
};

const styles = createStyles((t) => ({
  places: { flexDirection: 'row', paddingHorizontal: 16 },
  place: { flex: 1, minHeight: 44, alignItems: 'center', justifyContent: 'center' },
  name: { ...font.label, color: t.secondary },
  chosen: { fontWeight: '600', color: t.accent },
}));
