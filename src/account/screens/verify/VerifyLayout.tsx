/*
 * Puts a titled header above the given children and pads their container so that its end clears
 * the bottom inset of the device.
 */
import type { ReactNode } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { createStyles, useStyle } from '@/base/theme/styles';
import { FormPage } from '@/component/page/FormPage';
import { PageHeader } from '@/component/page/PageHeader';

interface Props {
  title: string;
  children: ReactNode;
}

/** Page with a form. Its buttons stay above the keyboard. */
export const VerifyLayout = ({ title, children }: Props) => {
  const style = useStyle(styles);
  const { bottom } = useSafeAreaInsets();
  // The inset is added to the fixed space: 34 gives a padding of 58, and 0 still leaves 24.
  return (
    <FormPage
      header={<PageHeader title={title} />}
      contentContainerStyle={[style.content, { paddingBottom: bottom + 24 }]}
    >
      {children}
    </FormPage>
  );
};

const styles = createStyles(() => ({
  content: { flexGrow: 1, gap: 24, paddingHorizontal: 16, paddingTop: 16 },
}));
