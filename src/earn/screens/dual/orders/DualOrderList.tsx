/*
 * Shows the running or the ended investments on a full page, with pills to switch between them.
 * The list and the payout notice are the same components as on the earn tab, and the notice
 * appears only with the running part.
 */
import { useState } from 'react';
import { ScrollView } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { SignedInPage } from '@/account/views/SignedInPage';
import { useParams } from '@/base/route/useParams';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { useDualWords } from '../useDualWords';
import { DaulOrderListPage } from './DaulOrderListPage';
import { DualUnpaidInfoCard } from './DualUnpaidInfoCard';

/** All dual investments of the user, on a page of their own. */
export default function DualOrderList() {
  const { $st } = useDualWords();
  const style = useStyle(styles);
  const { bottom } = useSafeAreaInsets();
  // The route parameter only sets the first value, with 'running' as the default. After that the
  // pills decide, and a changed parameter doesn't switch a mounted page.
  const [part, show] = useState(useParams('DualOrderList')?.part ?? 'running');
  // The `key` gives each part its own scroll view, so switching starts at the top.
  return (
    <SignedInPage title={$st('dual_list_title')}>
      <ChoicePills
        choices={[
          { key: 'running', title: $st('dual_page_running') },
          { key: 'ended', title: $st('dual_page_history') },
        ]}
        chosen={part}
        onChoose={show}
      />
      <ScrollView key={part} contentContainerStyle={[style.content, { paddingBottom: bottom + 24 }]}>
        {part === 'running' && <DualUnpaidInfoCard />}
        <DaulOrderListPage isOver={part === 'ended'} />
      </ScrollView>
    </SignedInPage>
  );
}

const styles = createStyles(() => ({
  content: { gap: 12, paddingHorizontal: 16, paddingTop: 8 },
}));
