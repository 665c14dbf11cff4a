/*
 * Shows the app's components in a browser, one section at a time, below a bar that switches theme,
 * language and section. The sections come from the files of a folder, and each one's code loads
 * when it is first rendered. The chosen name is kept twice: in state, which renders the section,
 * and in the address, which restores it after a reload. `Examples` and `Example` give sections a
 * common layout.
 */
import { type ComponentType, lazy, type ReactNode, Suspense, useState } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { changeNewLang } from '@/base/texts/AppLang';
import { useLocale } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { changeTheme } from '@/base/theme/themeSlice';
import { NewTabBarItem } from '@/component/tabs/NewTabBarItem';

/** Each file in `sections` is a page of the gallery. */
const files = import.meta.glob<{ default: ComponentType }>('./sections/*.tsx');
/**
 * The pattern cuts everything up to the last slash, and the extension: "./sections/Inputs.tsx"
 * becomes "Inputs". `lazy` has to be called out here, once for each file: called during a render,
 * it would make a new component type each time, and React would discard the section's state.
 */
const sections = Object.entries(files).map(([path, load]) => ({
  name: path.replace(/.*\/|\.tsx$/g, ''),
  Section: lazy(load),
}));

/**
 * `slice(1)` drops the "#". Without a hash, the result is empty and the first section is chosen,
 * or `undefined` if there are no sections.
 */
const chosenAtStart = () => location.hash.slice(1) || sections[0]?.name;

export const GalleryPage = () => {
  const style = useStyle(styles);
  const { isDark } = useTheme();
  const isArabic = useLocale() === 'ar';
  const [chosen, setChosen] = useState(chosenAtStart);
  const choose = (name: string) => {
    // Setting the hash doesn't render anything by itself, so the state has to change along with
    // it.
    location.hash = name;
    setChosen(name);
  };
  // A hash that names no section leaves `Section` undefined. The page then shows just the bar,
  // from which another can be chosen.
  const { Section } = sections.find(({ name }) => name === chosen) ?? {};
  return (
    <View style={style.page}>
      <ScrollView horizontal style={style.bar} contentContainerStyle={style.tabs}>
        <NewTabBarItem
          tabKey="theme"
          title="Dark"
          selected={isDark}
          onSelect={() => changeTheme(isDark ? 'light' : 'dark')}
        />
        <NewTabBarItem
          tabKey="ar"
          title="عربي"
          selected={isArabic}
          onSelect={() => changeNewLang(isArabic ? 'en' : 'ar')}
        />
        {sections.map(({ name }) => (
          <NewTabBarItem key={name} tabKey={name} title={name} selected={name === chosen} onSelect={choose} />
        ))}
      </ScrollView>
      <Suspense>{Section && <Section />}</Suspense>
    </View>
  );
};

/** A scrolling page of examples. */
export const Examples = ({ children }: { children: ReactNode }) => (
  <ScrollView contentContainerStyle={useStyle(styles).examples}>{children}</ScrollView>
);

/** A component in its main states. */
export const Example = ({ name, children }: { name: string; children: ReactNode }) => {
  const style = useStyle(styles);
  return (
    <View style={style.example}>
      <Text role="heading" style={style.name}>
        {name}
      </Text>
      {children}
    </View>
  );
};

/**
 * The components above can use this constant although it is declared last, because they read it
 * when they render, after the whole module has run.
 */
const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  bar: { flexGrow: 0, flexShrink: 0, borderBottomWidth: 1, borderBottomColor: t.divider },
  tabs: { gap: 8, padding: 12 },
  examples: { padding: 16, gap: 28, paddingBottom: 64 },
  example: { gap: 12 },
  name: { fontSize: 12, fontWeight: '600', color: t.secondary },
}));
