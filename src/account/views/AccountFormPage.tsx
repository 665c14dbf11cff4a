import type { ReactNode } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { createStyles, useStyle } from '@/base/theme/styles';
import { FormPage } from '@/component/page/FormPage';
import { PageFooter } from '@/component/page/PageFooter';
import { SignedInPage } from './SignedInPage';

interface Props {
  title: string;
  /** Action at the end of the header, in addition to the back button. */
  right?: ReactNode;
  /** Fixed below the content. */
  footer?: ReactNode;
  children: ReactNode;
}

/** A page with a form for the signed-in user. Adapts to the keyboard. */
export const AccountFormPage = ({ title, right, footer, children }: Props) => {
  const style = useStyle(styles);
  const { bottom } = useSafeAreaInsets();
  return (
    <SignedInPage title={title} right={right}>
      <FormPage
        contentContainerStyle={[style.content, !footer && { paddingBottom: bottom + 24 }]}
        footer={footer && <PageFooter style={style.footer}>{footer}</PageFooter>}
      >
        {children}
      </FormPage>
    </SignedInPage>
  );
};

const styles = createStyles(() => ({
  content: { flexGrow: 1, gap: 24, paddingHorizontal: 16, paddingTop: 8, paddingBottom: 24 },
  footer: { gap: 12 },
}));
