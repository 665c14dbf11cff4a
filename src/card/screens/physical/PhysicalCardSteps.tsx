import { useState } from 'react';
import { useAccountData } from '@/account/state/useAccountData';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { canManageCard, kindOf } from '@/card/kinds';
import { payCardApi } from '@/card/requests';
import { type Card, type Delivery, toDelivery } from '@/card/terms';
import { useCard } from '@/card/useCards';
import { CardPage } from '@/card/views/CardPage';
import { VipTheme } from '@/card/views/gold/VipTheme';
import { useFormKey } from '@/change/busy';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { useQuery } from '@/network/query/useQuery';
import { DeliveryForm } from './DeliveryForm';
import { DeliverySteps } from './DeliverySteps';

const DeliveryLoader = ({ card }: { card: Card }) => {
  const st = useStr();
  const [, phone] = useAccountData();
  const query = useQuery(payCardApi.getPhysicalCardList(card.card_id));
  const { data, refetch } = query;
  const [isEditing, setEditing] = useState(false);
  const formKey = useFormKey(`card/${card.card_id}`);
  /** Delivery as the user has changed it on this page, and the data that was loaded before the change. */
  const [localDelivery, setLocalDelivery] = useState<{ delivery: Delivery; previousData: typeof data }>();
  if (!data) return <PageLoadingOrError query={query} />;
  const { card_id, card_info } = card;
  const canOrder = kindOf(card).can.deliver && canManageCard(card);
  const storedRecord = data.find((record) => record.card_id === card_id);
  const storedDelivery = storedRecord && {
    ...storedRecord,
    // The service's record may contain only the address.
    cardholder_name: storedRecord.cardholder_name || card_info.holder_name,
    contact_number: storedRecord.contact_number || localDelivery?.delivery.contact_number || phone,
  };
  const latestDelivery = () => {
    // Nothing was loaded since the user's change.
    if (localDelivery?.previousData === data) return localDelivery.delivery;
    // Even newer data can lack a record of the card.
    const knownDelivery = storedDelivery ?? localDelivery?.delivery;
    if (knownDelivery) return knownDelivery;
    // An empty record lets the user enter the address.
    return canOrder
      ? toDelivery({ card_id, logistics_status: 'INIT', cardholder_name: card_info.holder_name })
      : undefined;
  };
  const delivery = latestDelivery();
  if (!delivery)
    return (
      <EmptyComponent
        // The service may omit the delivery of a cancelled card.
        text={st(card.status === 'CANCELLED' ? 'card_is_cancelled' : 'card_delivery_none')}
        drawing="sheet"
        style={{ paddingTop: 96 }}
      />
    );
  const updateLocally = (updated: Delivery) => setLocalDelivery({ delivery: updated, previousData: data });
  if (!isEditing)
    return (
      <DeliverySteps
        card={card}
        delivery={delivery}
        onEdit={() => setEditing(true)}
        onChanged={updateLocally}
      />
    );
  return (
    <DeliveryForm
      key={formKey}
      card={card}
      delivery={delivery}
      onEnd={(address) => {
        if (!address) {
          setEditing(false);
          return;
        }
        updateLocally({ ...delivery, ...address });
        // Data that was requested before the address was saved can still contain the old one. So the form stays open until the
        // data has been loaded again.
        void refetch().finally(() => setEditing(false));
      }}
    />
  );
};

/** Steps of the delivery of a physical card, from the address to the PIN. */
export default function PhysicalCardSteps() {
  const st = useStr();
  const { card_id } = useParams('PhysicalCardSteps') ?? {};
  return (
    <VipTheme isOn={useCard(card_id).card?.card_type === 'VIP'}>
      <CardPage title={st('card_manage_physical')} card_id={card_id}>
        {(card) => <DeliveryLoader card={card} />}
      </CardPage>
    </VipTheme>
  );
}
