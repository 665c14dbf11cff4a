import { useState } from 'react';
import { Text } from 'react-native';
import { of } from 'rxjs';
import { AccountFormPage } from '@/account/views/AccountFormPage';
import { createGoBack } from '@/base/route/navigation';
import type { RouteParams } from '@/base/route/params';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { change } from '@/change/change';
import { OutdatedError } from '@/change/checks';
import { noPrecondition } from '@/change/precondition';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { VButton, VButtonType } from '@/component/button/VButton';
import { useFormDraft } from '@/component/form/FormScope';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { cardHolder } from '@/wallet/cardPurchase/cardService';
import { addressLockKey, changeBillingAddress } from '@/wallet/cardPurchase/changeBillingAddress';
import { saveBankAddress } from '@/wallet/fiat/bankTransfers';
import type { Person, PersonKey } from '@/wallet/fiat/personFields';
import { AddressProof } from './AddressProof';
import { askAgreement } from './askAgreement';
import { forSignedIn } from './forSignedIn';
import { PersonForm, usePersonCheck } from './PersonForm';
import { useIdentityDefaults } from './useIdentityDefaults';

const address = ['country', 'city', 'address', 'postal_code'] as const satisfies PersonKey[];
const nameAndAddress = ['firstname', 'lastname', ...address] as const satisfies PersonKey[];

const saveAddressForBank = (person: Person, pictures: string[], notify: (outcome: ChangeOutcome) => void) =>
  change({
    lockKey: addressLockKey,
    kind: 'wallet.billing/bank',
    choice: { ...person, pictures },
    precondition: noPrecondition('replaces the whole address by the typed one'),
    steps: async (choice, { askUser, send }) => {
      await askUser(askAgreement());
      return send(
        () => saveBankAddress(choice),
        // After a lost response, the address counts as not saved, so a retry sends it again. Saving it twice has no effect.
        () => of(undefined),
      );
    },
    onOutcome: notify,
  });

const nameOf = ({ firstname, lastname }: Person = {}): Person => ({ firstname, lastname });

interface FormProps {
  owner: RouteParams['FiatAddressPage']['owner'];
  /** Empty for the address that a bank requires. */
  cardHolderName: Person;
}

const OwnerAddressForm = ({ owner, cardHolderName }: FormProps) => {
  const isForCard = owner === 'card';
  const st = useStr();
  const style = useStyle(styles);
  const [entered, setEntered] = useFormDraft(['country'], (): Person => ({}));
  // Another device can change the name while the form is open.
  const [displayedName, setDisplayedName] = useState(cardHolderName);
  const { country } = useIdentityDefaults();
  const person = { ...displayedName, ...entered, country: entered.country ?? country };
  const [pictures, setPictures] = useState<string[]>([]);
  const isBusy = useBusy(addressLockKey);
  const keys = isForCard ? nameAndAddress : address;
  const { isComplete } = usePersonCheck(person, keys);

  const save = async () => {
    // Only goes back if the user is still on this page when the response arrives.
    const leave = createGoBack();
    const notify = reportOutcome(st('word_saved'));
    // `displayedName`: the request is rejected with an `OutdatedError` if another device has changed this name since.
    const outcome = await (isForCard
      ? changeBillingAddress(person, displayedName, notify)
      : saveAddressForBank(person, pictures, notify));
    // Reloads all data about cards, or about bank transfers: the keys of their queries start with "card" or "bank".
    void queries.refresh([owner]);
    if (outcome.status === 'accepted') leave();
    if (outcome.status === 'rejected' && outcome.error instanceof OutdatedError) {
      // Show the name that another device has saved. The typed address stays, as the server doesn't return it.
      setDisplayedName(nameOf(queries.read(cardHolder)));
      setEntered((current) => {
        const { firstname: _firstname, lastname: _lastname, ...typedAddress } = current;
        return typedAddress;
      });
    }
  };

  return (
    <AccountFormPage
      title={st(isForCard ? 'quick_buy_crypto_need_address' : 'bank_transfer_address')}
      footer={
        <VButton
          type={VButtonType.primary}
          text={st('word_save')}
          disabled={!isComplete || (!isForCard && !pictures.length)}
          loading={isBusy}
          onPress={() => void save()}
        />
      }
    >
      <Text style={style.text}>
        {st(isForCard ? 'quick_buy_crypto_address_text' : 'bank_transfer_address_text')}
      </Text>
      <PersonForm
        keys={keys}
        person={person}
        onChange={(part) => setEntered((current) => ({ ...current, ...part }))}
      />
      {!isForCard && <AddressProof pictures={pictures} onChange={setPictures} />}
    </AccountFormPage>
  );
};

const AddressPage = () => {
  const st = useStr();
  const { owner = 'card' } = useParams('FiatAddressPage') ?? {};
  const holderQuery = useQuery({ ...cardHolder, enabled: owner === 'card' });
  if (owner === 'bank') return <OwnerAddressForm owner={owner} cardHolderName={{}} />;
  if (holderQuery.data) return <OwnerAddressForm owner={owner} cardHolderName={nameOf(holderQuery.data)} />;
  return (
    <AccountFormPage title={st('quick_buy_crypto_need_address')}>
      <PageLoadingOrError query={holderQuery} />
    </AccountFormPage>
  );
};

/** Billing address of a card, or the address that a bank requires. */
export default forSignedIn('quick_buy_crypto_need_address', AddressPage);

const styles = createStyles((t) => ({
  text: { ...font.body, color: t.secondary },
}));
