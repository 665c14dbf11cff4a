import { useState } from 'react';
import { Text } from 'react-native';
import { of } from 'rxjs';
import { AccountFormPage } from '@/account/views/AccountFormPage';
import { createGoBack } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { VButton, VButtonType } from '@/component/button/VButton';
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

const useCardHolderName = (isForCard: boolean): Person => {
  const { firstname, lastname } = useQuery({ ...cardHolder, enabled: isForCard }).data ?? {};
  return isForCard ? { firstname, lastname } : {};
};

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
        // Finds no earlier request, so that a retry sends the address again. Saving it twice has no effect.
        () => of(undefined),
      );
    },
    onOutcome: notify,
  });

const AddressPage = () => {
  const st = useStr();
  const style = useStyle(styles);
  const isForCard = useParams('FiatAddressPage')?.owner !== 'bank';
  const [entered, setEntered] = useState<Person>({});
  const cardHolderName = useCardHolderName(isForCard);
  const person = { ...useIdentityDefaults(), ...cardHolderName, ...entered };
  const [pictures, setPictures] = useState<string[]>([]);
  const isBusy = useBusy(addressLockKey);
  const keys = isForCard ? nameAndAddress : address;
  const { isComplete } = usePersonCheck(person, keys);

  const save = async () => {
    // Only goes back if the user is still on this page when the response arrives.
    const leave = createGoBack();
    const notify = reportOutcome(st('word_saved'));
    // `cardHolderName` is the displayed name, to detect a change by another device.
    const { status } = await (isForCard
      ? changeBillingAddress(person, cardHolderName, notify)
      : saveAddressForBank(person, pictures, notify));
    void queries.refresh([isForCard ? 'card' : 'bank']);
    if (status === 'accepted') leave();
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

/** Billing address of a card, or the address that a bank requires. */
export default forSignedIn('quick_buy_crypto_need_address', AddressPage);

const styles = createStyles((t) => ({
  text: { ...font.body, color: t.secondary },
}));
