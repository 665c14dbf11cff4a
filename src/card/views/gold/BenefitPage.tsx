import { type ReactNode, type Ref, useState } from 'react';
import { ScrollView, StatusBar, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { usePageFocused } from '@/base/activity/usePageActive';
import { goBack } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { BackArrow } from '@/component/icon/arrows';
import { PageTitle } from '@/component/text/PageTitle';
import { gold } from './gold';

interface Props {
  title?: string;
  /** A header button of 48 × 48 points. */
  end?: ReactNode;
  /** Picture behind the header and the start of the content. */
  picture?: ReactNode;
  /** Height of the picture that isn't covered by content, as a fraction of the page's width. */
  uncoveredHeight?: number;
  /** Content that stays at the bottom of the screen. */
  footer?: ReactNode;
  scroll?: Ref<ScrollView>;
  children: ReactNode;
}

/** Page in dark and gold, the same in light and dark mode. */
export const BenefitPage = ({
  title,
  end,
  picture,
  uncoveredHeight = 0.5,
  footer,
  scroll,
  children,
}: Props) => {
  const st = useStr();
  const { top, bottom } = useSafeAreaInsets();
  const { width } = useWindowDimensions();
  const [isOverText, setIsOverText] = useState(false);
  const contentTop = picture ? width * uncoveredHeight : top + 48;
  return (
    <View style={styles.page}>
      {usePageFocused() && <StatusBar barStyle="light-content" />}
      <ScrollView
        ref={scroll}
        scrollEventThrottle={32}
        // The header becomes opaque 16 points before the content reaches it.
        onScroll={({ nativeEvent }) => setIsOverText(nativeEvent.contentOffset.y > contentTop - top - 64)}
        contentContainerStyle={{ paddingTop: contentTop, paddingBottom: footer ? 24 : bottom + 24 }}
      >
        <View style={styles.picture}>{picture}</View>
        <View style={styles.content}>{children}</View>
      </ScrollView>
      <View style={[styles.header, { paddingTop: top }, (isOverText || !picture) && styles.opaque]}>
        <TouchableOpacity isQuick aria-label={st('common_back')} onPress={goBack} style={styles.button}>
          <BackArrow size={24} color="#FFFFFF" />
        </TouchableOpacity>
        {title ? <PageTitle style={styles.title}>{title}</PageTitle> : <View style={styles.middle} />}
        {end ?? <View style={styles.button} />}
      </View>
      {footer !== undefined && (
        <View style={[styles.footerArea, { paddingBottom: bottom + 12 }]}>{footer}</View>
      )}
    </View>
  );
};

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: gold.bg },
  picture: { position: 'absolute', top: 0, start: 0, end: 0 },
  content: { paddingHorizontal: 16, gap: 24 },
  header: { position: 'absolute', top: 0, start: 0, end: 0, flexDirection: 'row', alignItems: 'center' },
  opaque: { backgroundColor: gold.bg },
  button: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
  title: { flex: 1, fontSize: 16, fontWeight: '600', textAlign: 'center', color: '#FFFFFF' },
  middle: { flex: 1 },
  footerArea: {
    padding: 16,
    paddingTop: 12,
    borderTopWidth: 1,
    borderColor: gold.line,
    backgroundColor: gold.bg,
  },
});
