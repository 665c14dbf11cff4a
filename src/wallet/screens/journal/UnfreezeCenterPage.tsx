/*
 * Frames the unfreeze view as a page: the header stands outside `SignedInOnly`, so it is drawn
 * regardless of that check, and only the view below depends on it.
 */
import { View } from 'react-native';
import { SignedInOnly } from '@/account/views/SignedInOnly';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PageHeader } from '@/component/view/PageHeader';
import { UnfreezeCenterView } from './UnfreezeCenterView';

export default function UnfreezeCenterPage() {
  return (
    <View style={useStyle(styles).page}>
      <PageHeader title={useStr()('unfreeze_title')} />
      <SignedInOnly>
        <UnfreezeCenterView />
      </SignedInOnly>
    </View>
  );
}

const styles = createStyles((t) => ({ page: { flex: 1, backgroundColor: t.bg } }));
