/*
 * Loads the membership when the page opens and shows the level with its table, a loading view or a
 * retry. The request's result only decides which view is shown; the membership itself is read from
 * the account state. `Level` holds this logic inside the page's frame, so the title stays in every
 * case.
 */
import Crown from 'lucide-react-native/icons/crown';
import { useEffect, useState } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { EmptyComponent } from '@/component/view/EmptyComponent';
import { FullScreenLoading } from '@/component/view/LoadingView';
import { AccountManager } from '../../../manager/AccountManager';
import { useAccountInfo } from '../../../state/accountHooks';
import { displayNickname } from '../../../state/displayAccount';
import { AccountFormPage } from '../../../views/AccountFormPage';
import { centredTitle } from '../../../views/centredTexts';
import { RoundPicture } from '../../../views/RoundPicture';
import { vipName } from './vipTexts';
import { VipTableView } from './VipTableView';

/**
 * State of the latest request: pending, answered with a membership, or answered without one.
 */
type Answer = 'asked' | 'given' | 'failed';

/** Asks without the usual stand-in: a page about the level shows none that was made up. */
const ask = (setAnswer: (answer: Answer) => void) => {
  // Set first, so that a retry replaces the failure view with the loading view at once.
  setAnswer('asked');
  void AccountManager.shared
    .getMembership({ useDefaultDataOnError: false })
    .then((membership) => setAnswer(membership ? 'given' : 'failed'));
};

const Level = () => {
  const st = useStr();
  const style = useStyle(styles);
  const account = useAccountInfo();
  const [answer, setAnswer] = useState<Answer>('asked');
  // Runs once after mounting; later requests come from the retry button.
  useEffect(() => ask(setAnswer), []);

  const { membership } = account;
  // Tested before the membership, so a level already in the account state isn't shown as current
  // after a failed request.
  if (answer === 'failed')
    return (
      <EmptyComponent
        text={st('vip_failed')}
        buttonText={st('common_try_again')}
        onPress={() => ask(setAnswer)}
        style={{ paddingTop: 72 }}
      />
    );
  // Both conditions are needed: an earlier membership may be there while the request is pending,
  // and an answer may come before the account state holds the membership.
  if (!membership || answer === 'asked') return <FullScreenLoading />;
  return (
    <>
      <View style={style.top}>
        <RoundPicture icon={Crown} size={112} />
        <Text role="heading" style={style.title}>
          {vipName(st, membership.vipLevel)}
        </Text>
        <Text style={style.text}>{st('vip_text', { name: displayNickname(account) })}</Text>
      </View>
      <VipTableView membership={membership} />
      <Text style={style.text}>{st('vip_note')}</Text>
    </>
  );
};

/** The user's membership level, and what it saves. */
export default function VipDetailPage() {
  const st = useStr();
  return (
    <AccountFormPage title={st('vip_title')}>
      <Level />
    </AccountFormPage>
  );
}

/**
 * `fontWeight` follows the spread so that it overrides any weight in the shared title style.
 */
const styles = createStyles((t) => ({
  top: { alignItems: 'center', gap: 8, paddingTop: 24 },
  title: { ...centredTitle(t), fontWeight: '700' },
  text: { fontSize: 14, lineHeight: 20, textAlign: 'center', color: t.secondary },
}));
