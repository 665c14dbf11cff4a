import type { ReactNode } from 'react';
import { View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PageHeader } from '@/component/page/PageHeader';
import { SignedInOnly } from './SignedInOnly';

interface Props {
  /** A text, or a custom header. */
  title: ReactNode;
  /** Action at the end of the header, in addition to the back button. */
  right?: ReactNode;
  children: ReactNode;
}

/** A page for signed-in users. Guests see a sign-in button. */
export const SignedInPage = ({ title, right, children }: Props) => {
  const style = useStyle(styles);
  return (
    <View style={style.page}>
      <View>
        <PageHeader title={title} />
        {right && <View style={style.right}>{right}</View>}
      </View>
      <SignedInOnly>{children}</SignedInOnly>
    </View>
  );
};

const styles = createStyles((t) => ({
  page: { flex: 1, overflow: 'hidden', backgroundColor: t.bg },
  right: { position: 'absolute', end: 0, bottom: 0, height: 48, maxWidth: 104, justifyContent: 'center' },
}));
