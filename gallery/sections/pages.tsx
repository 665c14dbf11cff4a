/*
 * Shows components that normally fill a screen, such as pages, forms, tab navigation and web
 * content, each inside a box of limited height. `Frame` supplies that box, and the page hands it a
 * height that suits the content. State lives in `Form`, where the note and the leverage drive the
 * fields, the error and the Save button together. The tab navigator is created once at module
 * level and rendered with the app's own bottom bar.
 */
import House from 'lucide-react-native/icons/house';
import Star from 'lucide-react-native/icons/star';
import { type ReactNode, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { FormError } from '@/component/form/FormError';
import { FormField } from '@/component/form/FormField';
import { LinkButton } from '@/component/form/LinkButton';
import { MissingDataNotice } from '@/component/form/MissingDataNotice';
import { LeverageChoice } from '@/component/form/number/LeverageChoice';
import { TextCount } from '@/component/form/TextCount';
import { TipButton } from '@/component/form/TipButton';
import { PageSkeleton } from '@/component/list/PageSkeleton';
import { FormPage } from '@/component/page/FormPage';
import { Page } from '@/component/page/Page';
import { PageFooter } from '@/component/page/PageFooter';
import { BottomBar } from '@/component/tabs/BottomBar';
import { ScreenReaderText } from '@/component/text/ScreenReaderText';
import { HtmlFrameView } from '@/component/web/htmlFrameView';
import { NamedWebPage } from '@/component/web/NamedWebPage';
import { createPageTabs } from '@/platform/page/pageNavigators';
import { Example, Examples } from '../GalleryPage';
import { longText, shortText } from '../samples';

/**
 * Gives its content a fixed height and clips what goes beyond it, so a full page cannot spread
 * over the neighbouring examples. The height varies by example and is therefore added inline,
 * after the themed border style.
 */
const Frame = ({ height, children }: { height: number; children: ReactNode }) => (
  <View style={[useStyle(styles).frame, { height }]}>{children}</View>
);

/**
 * Used by both the field and the counter, so the limit that applies and the limit that is
 * displayed stay the same.
 */
const maxNote = 40;

const Form = () => {
  const [note, setNote] = useState('');
  // Text, as typed or chosen. The recommended-leverage link sets '5' through the same setter, so
  // the choice and the check below follow it.
  const [leverage, setLeverage] = useState('10');
  // The comparison is strict: '50' is accepted, while '51' shows the error and disables Save. An
  // empty string converts to 0, and text that is no number converts to NaN; neither counts as too
  // high. The limit also appears in the error text and in `max`, so the three have to change
  // together.
  const isTooHigh = Number(leverage) > 50;
  return (
    <FormPage
      contentContainerStyle={{ padding: 16, gap: 12 }}
      footer={
        <PageFooter>
          <FormError text={isTooHigh ? 'The highest leverage of this pair is 50x.' : undefined} />
          <VButton type={VButtonType.primary} text="Save" disabled={isTooHigh} />
        </PageFooter>
      }
    >
      <FormField label="Note" value={note} onChange={setNote} maxLength={maxNote} />
      <TextCount text={note} maxLength={maxNote} />
      <LeverageChoice label="Leverage" value={leverage} onChange={setLeverage} max={50} />
      <LinkButton text="Use the recommended leverage" onPress={() => setLeverage('5')} />
      <LinkButton isSubtle text="Skip" onPress={() => {}} />
      <TipButton about="Leverage" tip={shortText} />
      <MissingDataNotice text="The fee is missing." onRetry={() => {}} />
    </FormPage>
  );
};

/**
 * Must stay outside the components. Creating a navigator during a render would produce new
 * component types each time, and React would then remount the tabs and lose the selected one.
 * `undefined` in the type means that a route takes no parameters.
 */
const Tabs = createPageTabs<{ first: undefined; second: undefined }>();
/**
 * Keyed by the route names used in the `Tabs.Screen` elements, so renaming a route means renaming
 * its key here. `as const` keeps the titles as literal types instead of widening them to `string`.
 */
const appearances = {
  first: { title: 'word_price', Icon: House },
  second: { title: 'word_more', Icon: Star },
} as const;
/**
 * Serves both routes, so switching tabs changes the bar but not the text. It fills its scene and
 * paints the theme's background itself.
 */
const TabPage = () => {
  const { accent, bg } = useTheme();
  return <Text style={{ flex: 1, padding: 16, color: accent, backgroundColor: bg }}>{shortText}</Text>;
};

/**
 * Sets its own font and background, because React Native styles and the app's theme do not reach
 * into an HTML document. The white background therefore stays the same in every theme.
 */
const html = '<body style="font: 16px sans-serif; background: white">HTML that the app has created</body>';

export default function Pages() {
  const { accent } = useTheme();
  return (
    <Examples>
      <Example name="Page">
        <Frame height={200}>
          <Page title="Fees">
            <Text style={{ padding: 16, color: accent }}>{longText}</Text>
          </Page>
        </Frame>
      </Example>
      <Example name="PageSkeleton">
        <Frame height={200}>
          <PageSkeleton />
        </Frame>
      </Example>
      <Example name="FormPage, PageFooter, FormError, TextCount, LeverageChoice, LinkButton, TipButton, MissingDataNotice">
        <Frame height={560}>
          <Form />
        </Frame>
      </Example>
      <Example name="BottomBar">
        <Frame height={160}>
          <Tabs.Navigator
            screenOptions={{ headerShown: false }}
            tabBar={(props) => <BottomBar {...props} appearances={appearances} />}
          >
            <Tabs.Screen name="first" component={TabPage} />
            <Tabs.Screen name="second" component={TabPage} />
          </Tabs.Navigator>
        </Frame>
      </Example>
      <Example name="NamedWebPage, of another host">
        <Frame height={240}>
          <NamedWebPage url="https://example.com/" />
        </Frame>
      </Example>
      <Example name="HtmlFrameView">
        <Frame height={80}>
          <HtmlFrameView title="Example" html={html} onMessage={() => {}} />
        </Frame>
      </Example>
      <Example name="ScreenReaderText, which is invisible">
        <View style={own.row}>
          <Star size={20} color={accent} />
          <ScreenReaderText>Favourite</ScreenReaderText>
        </View>
      </Example>
    </Examples>
  );
}

/**
 * Needs no theme colour, so a static sheet is enough.
 */
const own = StyleSheet.create({ row: { flexDirection: 'row' } });
/**
 * A function of the theme, because the border colour comes from it. `Frame` resolves it with
 * `useStyle` while rendering.
 */
const styles = createStyles((t) => ({
  frame: { borderWidth: 1, borderColor: t.divider, overflow: 'hidden' },
}));
