/*
 * Shows the wallet page of a card, which takes one of two paths depending on whether there is a
 * wallet that the app can add the card to. With one, a query reads where the card already is, and
 * the footer shows that status, a button for adding the card, or both. A successful addition
 * refetches the query, which brings the footer up to date. Without one, the page lists the steps
 * for adding the card by hand, and its button opens the card's details.
 */
import { ScrollView, View } from 'react-native';
import { isLocked } from '@/account/errors/accountFailure';
import { useVerification } from '@/account/verification/useVerification';
import { DataReportTool } from '@/base/report/DataReportTool';
import { navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { addToPhoneWallet, walletStatusOf } from '@/card/phoneWallet/phoneWallets';
import { StatusNotice } from '@/card/screens/overview/StatusNotice';
import type { Card } from '@/card/terms';
import { CardCaption } from '@/card/views/CardCaption';
import { CardPage } from '@/card/views/CardPage';
import { PageBackgroundLight } from '@/card/views/PageBackgroundLight';
import { StepProgress } from '@/card/views/StepProgress';
import { PrimaryButton } from '@/component/button/PrimaryButton';
import { PageFooter } from '@/component/page/PageFooter';
import { showErrorToast, toast } from '@/component/toast/toast';
import { useQuery } from '@/network/query/useQuery';
import { getPhoneWallet, type PhoneWallet } from '@/platform/otherApps/phoneWallet';
import { AddedWalletButton } from './AddedWalletButton';
import { PhoneWithCard } from './PhoneWithCard';

/** Instructions for adding the card by its number if the app has no access to the wallet. */
const ManualSteps = () => {
  const st = useStr();
  // `as const` keeps the keys literal, so that each text id is built from a known word: 'open'
  // gives `card_wallet_open`.
  const steps = (['open', 'number', 'code'] as const).map((key) => ({
    key,
    title: st(`card_wallet_${key}`),
  }));
  // Nothing here follows the user through the steps, so `done` stays 0.
  return <StepProgress steps={steps} done={0} />;
};

interface AddProps {
  wallet: PhoneWallet;
  card: Card;
  /**
   * Runs when the verified addition reports a result. The parent then reads the wallet status
   * again.
   */
  onAdded: () => void;
}

const AddButton = ({ wallet, card, onAdded }: AddProps) => {
  const st = useStr();
  const { isBusy, runVerification } = useVerification();
  const isApple = wallet.kind === 'apple';
  const add = () => {
    if (isApple) DataReportTool.report('card_add_applepay_continue');
    runVerification(addToPhoneWallet(wallet, card), {
      next: onAdded,
      error: (error: unknown) =>
        // Too many wrong codes lock the account, and the error says so. Otherwise, the user is asked to try again. (Despite its id,
        // that text is about adding a card.)
        isLocked(error) ? showErrorToast(error) : toast(st('google_authenticator_bind_failed'), 3000),
    });
  };
  // `isBusy` blocks a second press while a verification is running. Cards that aren't active keep
  // the button visible but disabled.
  return (
    <PrimaryButton
      title={st(isApple ? 'card_wallet_add_apple' : 'card_wallet_add_google')}
      isDisabled={isBusy || card.status !== 'ACTIVE'}
      onPress={add}
    />
  );
};

const Wallet = ({ card }: { card: Card }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { card_id, issuer, status } = card;
  // The issuer of Mastercards doesn't support adding cards from the app.
  const wallet = issuer === 'VISA' ? getPhoneWallet() : undefined;
  // Called even without a wallet, since hooks can't be conditional. The footer therefore checks
  // `wallet` before it uses the result.
  const { data: walletStatus, refetch } = useQuery(walletStatusOf(wallet, card));
  // A watch counts only if there is one. On the phone with `hasWatch` false, this is true and the
  // add button disappears; with a watch that lacks the card, it's false, and the status line and
  // the button appear together. It's also falsy before the status has loaded, so the footer checks
  // `walletStatus` separately.
  const isOnAllDevices = walletStatus?.isOnPhone && (walletStatus.isOnWatch || !walletStatus.hasWatch);
  return (
    <>
      <PageBackgroundLight />
      <ScrollView contentContainerStyle={style.content}>
        <PhoneWithCard card={card} />
        <View style={style.notice}>
          <StatusNotice card={card} />
        </View>
        <CardCaption
          title={st('wallet_add_apple_tips_sheet_title')}
          text={st('wallet_add_apple_tips_sheet_content_content')}
        />
        {!wallet && (
          <View style={style.steps}>
            <ManualSteps />
          </View>
        )}
      </ScrollView>
      <PageFooter>
        {wallet && walletStatus && <AddedWalletButton kind={wallet.kind} status={walletStatus} />}
        {wallet && walletStatus && !isOnAllDevices && (
          <AddButton wallet={wallet} card={card} onAdded={() => void refetch()} />
        )}
        {!wallet && (
          <PrimaryButton
            title={st('card_details_show')}
            isDisabled={status !== 'ACTIVE'}
            onPress={() => navigate('PayCardDetails', { card_id })}
          />
        )}
      </PageFooter>
    </>
  );
};

/** Adds a card to the wallet of the phone. */
export default function PayCardPhoneWallet() {
  const st = useStr();
  return (
    <CardPage title={st('visa_e_wallet_binding_link')} card_id={useParams('PayCardPhoneWallet')?.card_id}>
      {(card) => <Wallet card={card} />}
    </CardPage>
  );
}

const styles = createStyles(() => ({
  content: { alignItems: 'center', paddingHorizontal: 16, paddingTop: 16, paddingBottom: 24 },
  // The notice has its own margin.
  notice: { alignSelf: 'stretch', marginHorizontal: -16 },
  steps: { alignSelf: 'stretch', marginTop: 24 },
}));
