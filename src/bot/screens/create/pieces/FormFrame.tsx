import { createContext, type ReactNode, use } from 'react';
import { View } from 'react-native';
import { useIsLogin } from '@/account/state/accountHooks';
import { GotoSignInOrSignUpPage } from '@/account/state/signNavigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { newBot } from '@/bot/create/startBot';
import { useBusy } from '@/change/busy';
import { VButton, VButtonType } from '@/component/button/VButton';
import { FormPage } from '@/component/page/FormPage';
import { PageFooter } from '@/component/page/PageFooter';
import { LostBot } from './LostBot';

/** What the page shows above its form: it scrolls away with it. */
export const FormHead = createContext<ReactNode>(undefined);

interface Props {
  children: ReactNode;
  /** What the button says: "Create the bot", "Buy for 1,000 USDT in 20 parts". */
  button?: string;
  /** Mostly `() => start({ … })`. What is missing is told by the request's checks: the button stays alive. */
  onPress: () => unknown;
  /** Something that must not be sent yet, such as a proposal that is on its way. */
  isWaiting?: boolean;
}

/** Every form of a new bot: its fields, and its one button at the thumb. Guests are asked in first. */
export const FormFrame = ({ children, button, onPress, isWaiting = false }: Props) => {
  const style = useStyle(styles);
  const st = useStr();
  const isSignedIn = useIsLogin();
  const isBusy = useBusy(newBot);
  return (
    <FormPage
      contentContainerStyle={style.content}
      keyboardDismissMode="on-drag"
      foot={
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
      }
    >
      {use(FormHead)}
      <View style={style.fields}>
        <LostBot />
        {children}
      </View>
    </FormPage>
  );
};

const styles = createStyles(() => ({
  content: { paddingBottom: 24 },
  fields: { paddingHorizontal: 16, paddingTop: 8, gap: 16 },
}));
