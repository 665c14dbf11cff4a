/*
 * Shows the help articles as one card per section, where a tap on a row opens the article in the
 * app's web view. The sections come from `useFuturesFAQConfig`, which leaves out those without
 * links, so no card is drawn with just a heading. If none remain, a text takes the place of the
 * list.
 */
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { Page } from '@/component/page/Page';
import { SettingItem } from '@/component/row/SettingItem';
import { type FaqSection, useFuturesFAQConfig } from './futuresArticles';

/**
 * The link to further articles becomes the last row of the card. Titles serve as keys of the rows,
 * so they have to differ within a section.
 */
const FAQCard = ({ title, items, more }: FaqSection) => {
  const style = useStyle(styles);
  return (
    <View>
      <Text role="heading" style={style.title}>
        {title}
      </Text>
      {[...items, ...(more ? [more] : [])].map(({ title: name, url }) => (
        <SettingItem key={name} title={name} onPress={() => navigate('webview', { url, title: name })} />
      ))}
    </View>
  );
};

/** Lists articles about futures trading. */
export default function FuturesFAQPage() {
  const st = useStr();
  const style = useStyle(styles);
  const sections = useFuturesFAQConfig();
  return (
    <Page title={st('futures_tutorial')}>
      <View style={style.page}>
        {sections.map((section) => (
          <FAQCard key={section.title} {...section} />
        ))}
        {!sections.length && <EmptyComponent text={st('future_no_data')} style={{ paddingTop: 72 }} />}
      </View>
    </Page>
  );
}

const styles = createStyles((t) => ({
  page: { gap: 28, paddingVertical: 16 },
  title: { paddingHorizontal: 16, ...font.large, fontWeight: '600', color: t.accent },
}));
