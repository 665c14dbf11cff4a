/*
 * Offers two ways to deal with a lost authenticator, an online reset and a support page, above
 * them a link that opens an explanation. The online way pushes a second `GoogleAuth` page with
 * `way: 'reset'` and the given account, and GoogleAuthPage then renders the question form instead
 * of this list. Because the page is pushed, going back from the form returns here.
 */
import { StackActions } from '@react-navigation/native';
import { View } from 'react-native';
import { VerifyLayout } from '@/account/screens/verify/VerifyLayout';
import { navigate, navigationContainerRef } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { LinkButton } from '@/component/form/LinkButton';
import { FramedLink } from '@/component/row/FramedLink';
import type { GoogleAuthParams } from './routes';
import { ResetTipIndex, showResetTip } from './showResetTip';

/** Ways to reset a lost authenticator. */
export const GoogleAuthReset = ({ account }: Pick<GoogleAuthParams, 'account'>) => {
  const st = useStr();
  const style = useStyle(styles);
  // Rebuilt on each render, so the texts follow the language and `open` uses the current
  // `account`. The titles are also the React keys below and must differ.
  const resetOptions = [
    {
      title: st('authenticator_reset_online'),
      text: st('authenticator_reset_online_text'),
      // `navigate` would only change the parameters of this page, which is `GoogleAuth`, too.
      open: () => navigationContainerRef.dispatch(StackActions.push('GoogleAuth', { way: 'reset', account })),
    },
    {
      title: st('authenticator_reset_support'),
      text: st('authenticator_reset_support_text'),
      open: () => navigate('SupportPage'),
    },
  ];
  return (
    <VerifyLayout title={st('authenticator_reset_title')}>
      <View>
        <LinkButton
          text={st('authenticator_tip_title')}
          onPress={() => showResetTip(ResetTipIndex.resetTip)}
        />
      </View>
      <View style={style.resetOptions}>
        {resetOptions.map(({ title, text, open }) => (
          <FramedLink key={title} title={title} text={text} onPress={open} />
        ))}
      </View>
    </VerifyLayout>
  );
};

const styles = createStyles(() => ({
  resetOptions: { gap: 12 },
}));
