import { useNavigation } from '@react-navigation/native';
import { useState } from 'react';
import { ScrollView, View } from 'react-native';
import { useAccountData } from '@/account/state/useAccountData';
import { navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { cardDisplayName } from '@/card/cardDisplayName';
import { changeCard } from '@/card/changeCard';
import { checkFields, tidyFields } from '@/card/form/validators';
import { canManageCard, kindOf } from '@/card/kinds';
import { payCardApi } from '@/card/requests';
import { type Card, type Delivery, toDelivery } from '@/card/terms';
import { useCard } from '@/card/useCards';
import { CardFace } from '@/card/views/CardFace';
import { CardPage } from '@/card/views/CardPage';
import { StepCircle } from '@/card/views/gold/StepCircle';
import { VipTheme } from '@/card/views/gold/VipTheme';
import { PageBackgroundLight } from '@/card/views/PageBackgroundLight';
import { StepProgress } from '@/card/views/StepProgress';
import { usePayCardSize } from '@/card/views/usePayCardSize';
import { useBusy, useFormKey } from '@/change/busy';
import { reportOutcome } from '@/change/reportOutcome';
import { AlertOb } from '@/component/alert/AlertOb';
import { PrimaryButton } from '@/component/button/PrimaryButton';
import { VButton } from '@/component/button/VButton';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { PageFooter } from '@/component/page/PageFooter';
import { useQuery } from '@/network/query/useQuery';
import { AddressLabel } from './AddressLabel';
import { addressLines } from './addressLines';
import { DeliveryForm, deliveryKeys } from './DeliveryForm';

type DeliveryStatus = Delivery['logistics_status'];
/** Completed steps by status. After the arrival all are complete, as the server doesn't report whether a PIN was set. */
const completedSteps: Record<DeliveryStatus, number> = { INIT: 0, WAIT_RECEIVE: 1, RECEIVED: 3 };

interface ConfirmationTexts {
  title: PlainMessageId;
  text?: PlainMessageId;
  confirmText: PlainMessageId;
  done: PlainMessageId;
}
/** Confirmations, as sending and receiving a card can't be undone. */
const confirmations: Record<'SUBMIT' | 'RECEIVE', ConfirmationTexts> = {
  SUBMIT: {
    title: 'card_delivery_send_title',
    text: 'card_delivery_send_text',
    confirmText: 'card_delivery_send_yes',
    done: 'card_delivery_sent',
  },
  RECEIVE: {
    title: 'card_delivery_received_title',
    confirmText: 'card_delivery_received_yes',
    done: 'card_delivery_received',
  },
};

interface Props {
  card: Card;
  delivery: Delivery;
  onEdit: () => void;
  onChanged: (delivery: Delivery) => void;
}

const Steps = ({ card, delivery, onEdit, onChanged }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { card_width: width } = usePayCardSize();
  const navigation = useNavigation();
  const { card_id, issuer } = card;
  const { logistics_status: state } = delivery;
  const isBusy = useBusy(`card/${card_id}`);
  const isManaged = canManageCard(card);
  const isComplete =
    Object.keys(checkFields(tidyFields(delivery), deliveryKeys, { st, issuer })).length === 0;

  const choosePin = () => navigate('PayCardPin', { card_id });
  const changeStatus = (action: 'SUBMIT' | 'RECEIVE') => () => {
    const { title, text, confirmText, done } = confirmations[action];
    const nameAndAddress = [delivery.cardholder_name, ...addressLines(delivery, st)].join('\n');
    const confirm = () =>
      AlertOb({
        title: st(title),
        content: [cardDisplayName(card, st), action === 'SUBMIT' && nameAndAddress, text && st(text)]
          .filter(Boolean)
          .join('\n\n'),
        okText: st(confirmText),
      });
    void changeCard(
      'changeDelivery',
      { card: { card_id, issuer }, action, seen: delivery },
      { confirm, onOutcome: reportOutcome(st(done)) },
    ).then((outcome) => {
      if (outcome.status !== 'accepted') return;
      onChanged({ ...delivery, logistics_status: action === 'SUBMIT' ? 'WAIT_RECEIVE' : 'RECEIVED' });
      if (action === 'RECEIVE' && navigation.isFocused()) choosePin();
    });
  };
  const actions: Record<Exclude<DeliveryStatus, 'RECEIVED'>, [title: PlainMessageId, onPress: () => void]> = {
    INIT: isComplete ? ['card_delivery_send', changeStatus('SUBMIT')] : ['card_delivery_add', onEdit],
    WAIT_RECEIVE: ['card_delivery_arrived', changeStatus('RECEIVE')],
  };
  const hasArrived = state === 'RECEIVED';
  // Undefined for cancelled cards, too, which never arrive.
  const nextAction = isManaged && !hasArrived ? actions[state] : undefined;
  return (
    <>
      <PageBackgroundLight />
      <ScrollView contentContainerStyle={style.content}>
        <CardFace card={card} width={width} />
        <View style={style.steps}>
          <StepProgress
            isBoxed
            Circle={card.card_type === 'VIP' ? StepCircle : undefined}
            done={completedSteps[state]}
            steps={[
              {
                key: 'address',
                title: st('card_delivery_where'),
                children: (
                  <AddressLabel
                    delivery={delivery}
                    onChange={state === 'INIT' && isManaged ? onEdit : undefined}
                  />
                ),
              },
              {
                key: 'way',
                title: st('card_delivery_way'),
                text: nextAction && st('card_delivery_way_text'),
              },
              {
                key: 'pin',
                title: st('card_delivery_here'),
                // Frozen and blocked cards can't pay.
                text:
                  hasArrived && card.status === 'ACTIVE'
                    ? st('card_delivery_usable')
                    : nextAction && st('card_delivery_ready_text'),
              },
            ]}
          />
        </View>
      </ScrollView>
      {nextAction && (
        <PageFooter>
          <PrimaryButton title={st(nextAction[0])} isDisabled={isBusy} onPress={nextAction[1]} />
        </PageFooter>
      )}
      {isManaged && hasArrived && (
        <PageFooter>
          <VButton text={st('card_pin_change')} onPress={choosePin} />
        </PageFooter>
      )}
    </>
  );
};

const DeliveryOf = ({ card }: { card: Card }) => {
  const st = useStr();
  const [, phone] = useAccountData();
  const query = useQuery(payCardApi.getPhysicalCardList(card.card_id));
  const { data, refetch } = query;
  const [isEditing, setEditing] = useState(false);
  const formKey = useFormKey(`card/${card.card_id}`);
  /** Delivery as changed on this page, and `data` before the change. Newer `data` replaces it if it has a record of the card. */
  const [localDelivery, setLocalDelivery] = useState<{ delivery: Delivery; before: typeof data }>();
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
  const delivery =
    (localDelivery?.before === data ? localDelivery.delivery : (storedDelivery ?? localDelivery?.delivery)) ??
    // Without a record, an empty one lets the user enter the address.
    (canOrder
      ? toDelivery({ card_id, logistics_status: 'INIT', cardholder_name: card_info.holder_name })
      : undefined);
  if (!delivery)
    return (
      <EmptyComponent
        // The service may omit the delivery of a cancelled card.
        text={st(card.status === 'CANCELLED' ? 'card_is_cancelled' : 'card_delivery_none')}
        drawing="sheet"
        style={{ paddingTop: 96 }}
      />
    );
  const updateLocally = (updated: Delivery) => setLocalDelivery({ delivery: updated, before: data });
  if (!isEditing)
    return (
      <Steps card={card} delivery={delivery} onEdit={() => setEditing(true)} onChanged={updateLocally} />
    );
  return (
    <DeliveryForm
      key={formKey}
      card={card}
      delivery={delivery}
      onEnd={(address) => {
        if (address) updateLocally({ ...delivery, ...address });
        // If `data` was reloaded while saving, `localDelivery` is ignored, and the steps would show the old address.
        if (address) void refetch().finally(() => setEditing(false));
        else setEditing(false);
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
        {(card) => <DeliveryOf card={card} />}
      </CardPage>
    </VipTheme>
  );
}

const styles = createStyles(() => ({
  content: { alignItems: 'center', paddingTop: 16, paddingBottom: 24 },
  steps: { alignSelf: 'stretch', paddingHorizontal: 16, paddingTop: 32 },
}));
