/*
 * Lays out a page of the inviter sheet as a heading and the caller's content in a scroll view,
 * with one main button below. The button is outside the scroll view, so it stays in place while
 * long content scrolls.
 */
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { usePageFocused } from '@/base/activity/usePageActive';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { useDialogTitleId } from '@/component/overlay/dialogTitle';
import { SheetScrollView } from '@/component/sheet/SheetScrollView';
import { Constants } from '@/platform/build/constants';

interface Props {
  title: string;
  button: string;
  /**
   * Affects only the button. A page with another way to submit, such as the keyboard's key, has to
   * check its input itself.
   */
  isDisabled?: boolean;
  onPress: () => void;
  children: ReactNode;
}

/** Layout of the pages in the sheet where users enter the referral code of their inviter. */
export const ReferralPage = ({ title, button, isDisabled, onPress, children }: Props) => {
  const style = useStyle(styles);
  // This id links the heading to the dialog as its title, so only one mounted page may carry it at
  // a time.
  const titleId = useDialogTitleId();
  // The previous page stays mounted, with a title of its own.
  const isFocused = usePageFocused();
  return (
    <View style={style.page}>
      <SheetScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={style.content}>
        <Text id={isFocused ? titleId : undefined} role="heading" style={style.title}>
          {title}
        </Text>
        {children}
      </SheetScrollView>
      <VButton type={VButtonType.primary} text={button} disabled={isDisabled} onPress={onPress} />
    </View>
  );
};

const styles = createStyles((t) => ({
  page: { flex: 1, paddingHorizontal: 16, paddingBottom: Constants.safeBottom + 20 },
  content: { gap: 16, paddingTop: 16, paddingBottom: 16 },
  title: { ...font.title, fontWeight: '600', color: t.accent },
}));
