/*
 * Puts a header on top, the explanation in a scrolling middle part and the buttons in a bar below
 * it. It holds no state and knows nothing of the verification: the calling page supplies the
 * texts, the status and the buttons with their behaviour.
 */
import type { ReactNode } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PageHeader } from '@/component/page/PageHeader';
import { VerificationMethodIcon } from './VerificationMethodIcon';

/**
 * The type of `method` is read from the icon component, so a method that the icon learns to draw
 * is accepted here without a second list.
 */
interface Props {
  /** Verification method, which selects the icon. */
  method: Parameters<typeof VerificationMethodIcon>[0]['method'];
  title: string;
  text: string;
  /** The account to verify, or the address to which a link is sent. */
  account: string;
  /** Status of the verification. */
  children?: ReactNode;
  /**
   * Placed outside the scrolling part, so they stay in reach however long the text gets.
   */
  buttons: ReactNode;
}

/** Layout of pages on which the user confirms without typing. */
export const ConfirmationLayout = ({ method, title, text, account, children, buttons }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  // The bar's lower padding is the larger of the inset and 16, not their sum: an inset of 34 gives
  // 34, and an inset of 0 gives 16.
  const { bottom } = useSafeAreaInsets();
  return (
    <View style={style.page}>
      <PageHeader title={st('verify_title')} />
      <ScrollView contentContainerStyle={style.content}>
        <Text role="heading" style={style.title}>
          {title}
        </Text>
        <VerificationMethodIcon method={method} />
        <Text style={style.text}>{text}</Text>
        {account !== '' && <Text style={style.account}>{account}</Text>}
        {children}
      </ScrollView>
      <View style={[style.buttons, { paddingBottom: Math.max(bottom, 16) }]}>{buttons}</View>
    </View>
  );
};

/**
 * The gap of 24 applies between all children of the content, which is why an empty account gets no
 * element at all: it would leave a double gap.
 */
const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  content: { flexGrow: 1, alignItems: 'center', padding: 16, paddingTop: 24, gap: 24 },
  title: { ...font.title, fontWeight: '600', textAlign: 'center', color: t.accent },
  text: { maxWidth: 400, ...font.body, textAlign: 'center', color: t.secondary },
  account: { ...font.large, fontWeight: '600', textAlign: 'center', color: t.accent },
  buttons: { paddingHorizontal: 16, paddingTop: 8, gap: 8 },
}));
