/*
 * Shows one FAQ entry as a row that unfolds its answer when tapped. If the entry has a `url`, a
 * link button follows the answer. That button doesn't navigate itself: it passes the address to
 * `confirmExternalLink`, which pushes a lazily loaded sheet, and only confirming there leads on to
 * the page.
 */
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import { useState } from 'react';
import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { $st, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { LinkButton } from '@/component/form/LinkButton';
import { appSheet } from '@/component/sheet/appSheet';
import { lazySheet } from '@/component/sheet/lazySheet';
import type { FaqEntry } from './securityQuestions';

/** Asks for confirmation before opening an external link. */
const confirmExternalLink = (url: string) =>
  appSheet.push({
    content: lazySheet(() => import('./OpenOutsideSheet'), {
      title: $st('outside_link_title'),
      content: $st('outside_link_text', { url }),
      url,
    }),
  });

/** A question. A tap shows its answer. */
export const FAQItem = ({ entry, style }: { entry: FaqEntry; style?: StyleProp<ViewStyle> }) => {
  const { title, content, url } = entry;
  const st = useStr();
  const itemStyle = useStyle(styles);
  const { secondary } = useTheme();
  // Each item has its own state, so several answers can be open at once, and a newly mounted item
  // starts closed.
  const [isOpen, setOpen] = useState(false);
  const Arrow = isOpen ? ChevronUp : ChevronDown;
  return (
    <View style={style}>
      <TouchableOpacity aria-expanded={isOpen} onPress={() => setOpen(!isOpen)} style={itemStyle.question}>
        <Text style={itemStyle.title}>{title}</Text>
        <Arrow size={20} color={secondary} />
      </TouchableOpacity>
      {isOpen && (
        <View style={itemStyle.answer}>
          <Text style={itemStyle.content}>{content}</Text>
          {url !== undefined && <LinkButton text={st('faq_more')} onPress={() => confirmExternalLink(url)} />}
        </View>
      )}
    </View>
  );
};

/**
 * The title takes all width that the arrow leaves, so long questions wrap and the row grows beyond
 * its 60. Side padding comes from the caller's `style`.
 */
const styles = createStyles((t) => ({
  question: { minHeight: 60, flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 12 },
  title: { flex: 1, ...font.large, color: t.accent },
  answer: { paddingBottom: 16 },
  content: { ...font.body, color: t.secondary },
}));
