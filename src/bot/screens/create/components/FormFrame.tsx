import { createContext, type ReactNode, use } from 'react';
import { View } from 'react-native';
import { useIsLogin } from '@/account/state/accountHooks';
import { GotoSignInOrSignUpPage } from '@/account/state/signNavigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { newBotLockKey } from '@/bot/create/startBot';
import { useBusy } from '@/change/busy';
import { VButton, VButtonType } from '@/component/button/VButton';
import { FormPage } from '@/component/page/FormPage';
import { PageFooter } from '@/component/page/PageFooter';
import { StreamNotice } from '@/market/views/placeholders/StreamNotice';
import { UnansweredBotNotice } from './UnansweredBotNotice';

/** Content of the page above the form, which scrolls with it. */
export const FormHeaderContext = createContext<ReactNode>(undefined);

interface Props {
  children: ReactNode;
  /** Button label, such as "Buy for 1,000 USDT in 20 parts". Defaults to "Create the bot". */
  button?: string;
  /** Usually `() => start({ … })`. The button stays enabled: the checks of the request report missing values. */
  onPress: () => unknown;
  /** Disables the button while required data such as a suggestion is loading. */
  isWaiting?: boolean;
}

/** Layout of all forms for new bots, with a fixed button. Guests are asked to sign in. */
export const FormFrame = ({ children, button, onPress, isWaiting = false }: Props) => {
  const style = useStyle(styles);
  const st = useStr();
  const isSignedIn = useIsLogin();
  const isBusy = useBusy(newBotLockKey);
  return (
    <FormPage
      contentContainerStyle={style.content}
      keyboardDismissMode="on-drag"
      footer={
        <>
          <StreamNotice />
          <PageFooter>
            <VButton
              type={VButtonType.primary}
              block
              loading={isSignedIn && isBusy}
              disabled={isSignedIn && isWaiting}
              text={isSignedIn ? (button ?? st('bot_create_button')) : st('bot_create_sign_in')}
              onPress={() => (isSignedIn ? onPress() : GotoSignInOrSignUpPage())}
            />
          </PageFooter>
        </>
      }
    >
      {use(FormHeaderContext)}
      <View style={style.fields}>
        <UnansweredBotNotice />
        {children}
      </View>
    </FormPage>
  );
};

const styles = createStyles(() => ({
  content: { paddingBottom: 24 },
  fields: { paddingHorizontal: 16, paddingTop: 8, gap: 16 },
}));
