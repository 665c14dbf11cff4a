import { useState } from 'react';
import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { changeCard } from '@/card/changeCard';
import { useActionForm } from '@/card/form/useActionForm';
import { useInterceptBack } from '@/card/form/useInterceptBack';
import { type CardFieldKey, type CardFieldValues, checkFields, tidyFields } from '@/card/form/validators';
import type { Card, Delivery } from '@/card/terms';
import { CardFields } from '@/card/views/form/CardFields';
import { PrimaryButton } from '@/component/button/PrimaryButton';
import { FormScroll } from '@/component/page/FormScroll';
import { PageFooter } from '@/component/page/PageFooter';
import { countryOf } from './countryOf';

export const deliveryKeys = [
  'region',
  'city',
  'street',
  'house_number',
  'post_code',
  'contact_number',
] as const satisfies readonly CardFieldKey[];

type Values = Record<(typeof deliveryKeys)[number], string> & CardFieldValues;

interface Props {
  card: Card;
  delivery: Delivery;
  /** Called with the saved address, or without one if the user goes back. */
  onEnd: (address?: Partial<Delivery>) => void;
}

/** Form for the delivery address. Later updates from the server don't change the fields. */
export const DeliveryForm = ({ card, delivery, onEnd }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { card_id, issuer } = card;
  // The address is only saved if the server still has the one that the form displayed.
  const [displayed] = useState(delivery);
  const { city, street, house_number, post_code, contact_number, cardholder_name } = delivery;
  const region = countryOf(delivery.region)?.code ?? '';
  const initialValues: Values = { region, city, street, house_number, post_code, contact_number };
  const form = useActionForm({
    initialValues,
    validate: (values) => checkFields(tidyFields(values), deliveryKeys, { st, issuer }),
    onFinished: async (values) => {
      const address = { ...tidyFields(values), cardholder_name };
      const { status } = await changeCard('setAddress', { card: { card_id, issuer }, address, displayed });
      if (status === 'accepted') onEnd(address);
    },
  });
  // The form replaces the delivery steps on their page. The back button returns to them instead of leaving the page.
  useInterceptBack(() => {
    onEnd();
    return true;
  });
  return (
    <>
      <FormScroll contentContainerStyle={style.content}>
        <Text role="heading" style={style.title}>
          {st('card_delivery_where')}
        </Text>
        <CardFields form={form} keys={deliveryKeys} issuer={issuer} />
      </FormScroll>
      <PageFooter>
        <PrimaryButton
          title={st('card_delivery_save')}
          isDisabled={form.isPending}
          onPress={() => void form.submit()}
        />
      </PageFooter>
    </>
  );
};

const styles = createStyles((t) => ({
  content: { padding: 16, paddingBottom: 32 },
  title: { marginBottom: 20, ...font.title, fontWeight: '600', color: t.accent },
}));
