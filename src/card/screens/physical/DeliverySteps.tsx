/*
 * Shows how far the delivery of a card has come and offers at most one footer button for what the
 * user can do next. The status in `delivery` decides both: it gives the number of completed steps
 * and picks the entry in `actions` or, after the arrival, the button for the PIN. Status changes
 * run through `changeStatus`, which confirms and sends them with `changeCard` and hands an
 * accepted result to `onChanged`. The component keeps no copy of the delivery, so its parent must
 * pass the updated one back for the next step to appear.
 */
import { useNavigation } from '@react-navigation/native';
import { ScrollView, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { cardDisplayName } from '@/card/cardDisplayName';
import { changeCard } from '@/card/changeCard';
import { checkFields, tidyFields } from '@/card/form/validators';
import { canManageCard } from '@/card/kinds';
import { type Card, type Delivery } from '@/card/terms';
import { CardFace } from '@/card/views/CardFace';
import { StepCircle } from '@/card/views/gold/StepCircle';
import { PageBackgroundLight } from '@/card/views/PageBackgroundLight';
import { StepProgress } from '@/card/views/StepProgress';
import { usePayCardSize } from '@/card/views/usePayCardSize';
import { useBusy } from '@/change/busy';
import { reportOutcome } from '@/change/reportOutcome';
import { AlertOb } from '@/component/alert/AlertOb';
import { PrimaryButton } from '@/component/button/PrimaryButton';
import { VButton } from '@/component/button/VButton';
import { PageFooter } from '@/component/page/PageFooter';
import { AddressLabel } from './AddressLabel';
import { addressLines } from './addressLines';
import { deliveryKeys } from './DeliveryForm';

/**
 * Taken from `Delivery`, so a status added there makes the records below fail to compile until
 * they cover it.
 */
type DeliveryStatus = Delivery['logistics_status'];
/** Completed steps by status. After the arrival all are complete, as the server doesn't report whether a PIN was set. */
const completedSteps: Record<DeliveryStatus, number> = { INIT: 0, WAIT_RECEIVE: 1, RECEIVED: 3 };

interface ConfirmationTexts {
  title: PlainMessageId;
  /**
   * Left out for RECEIVE, whose dialog then names only the card.
   */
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
  /**
   * Receives the whole delivery with its new status, after the change was accepted.
   */
  onChanged: (delivery: Delivery) => void;
}

/** Steps of a delivery, with a button for the next one. */
export const DeliverySteps = ({ card, delivery, onEdit, onChanged }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { card_width: width } = usePayCardSize();
  const navigation = useNavigation();
  const { card_id, issuer } = card;
  const { logistics_status: state } = delivery;
  // `DeliveryLoader` passes the same key to `useFormKey`, so the form and this button refer to the
  // same card.
  const isBusy = useBusy(`card/${card_id}`);
  const isManaged = canManageCard(card);
  // `checkFields` returns an entry for each field with a problem, so no keys means that the
  // address can be used. The fields are tidied first, so that the check judges the tidied values.
  // In the status INIT, the result decides between sending the card and opening the form.
  const isComplete =
    Object.keys(checkFields(tidyFields(delivery), deliveryKeys, { st, issuer })).length === 0;

  const choosePin = () => navigate('PayCardPin', { card_id });
  // Returns a handler, so the calls in `actions` below only prepare the change, and nothing is
  // sent before a press.
  const changeStatus = (action: 'SUBMIT' | 'RECEIVE') => () => {
    const { title, text, confirmText, done } = confirmations[action];
    const nameAndAddress = [delivery.cardholder_name, ...addressLines(delivery, st)].join('\n');
    // The filter drops what doesn't apply. SUBMIT gives up to three paragraphs: the card, the name
    // with the address, and the warning text. RECEIVE gives only the card, as its second entry is
    // false and its third undefined.
    const confirm = () =>
      AlertOb({
        title: st(title),
        content: [cardDisplayName(card, st), action === 'SUBMIT' && nameAndAddress, text && st(text)]
          .filter(Boolean)
          .join('\n\n'),
        okText: st(confirmText),
      });
    // `displayed` carries the delivery that the user has seen and confirmed. In the tests, an
    // order is rejected as outdated if another address was stored in the meantime.
    void changeCard(
      'changeDelivery',
      { card: { card_id, issuer }, action, displayed: delivery },
      { confirm, onOutcome: reportOutcome(st(done)) },
    ).then((outcome) => {
      // A change that was rejected, or whose result is unknown, leaves the displayed steps as they
      // are.
      if (outcome.status !== 'accepted') return;
      onChanged({ ...delivery, logistics_status: action === 'SUBMIT' ? 'WAIT_RECEIVE' : 'RECEIVED' });
      // The user may have left this page while the request was running. Without the check of the
      // focus, the PIN page would then open on top of another page.
      if (action === 'RECEIVE' && navigation.isFocused()) choosePin();
    });
  };
  // RECEIVED has no entry, as the button for the PIN takes over then.
  const actions: Record<Exclude<DeliveryStatus, 'RECEIVED'>, [title: PlainMessageId, onPress: () => void]> = {
    INIT: isComplete ? ['card_delivery_send', changeStatus('SUBMIT')] : ['card_delivery_add', onEdit],
    WAIT_RECEIVE: ['card_delivery_arrived', changeStatus('RECEIVE')],
  };
  // TypeScript also uses this constant to narrow `state`, which allows the lookup in `actions`
  // below.
  const hasArrived = state === 'RECEIVED';
  // Undefined for cancelled cards, too, which never arrive.
  const nextAction = isManaged && !hasArrived ? actions[state] : undefined;
  // The two footers exclude each other, as `nextAction` is undefined after the arrival. Users who
  // can't manage the card get neither.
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

/**
 * The content is centred, so the steps need `alignSelf: 'stretch'` to fill the width below the
 * card.
 */
const styles = createStyles(() => ({
  content: { alignItems: 'center', paddingTop: 16, paddingBottom: 24 },
  steps: { alignSelf: 'stretch', paddingHorizontal: 16, paddingTop: 32 },
}));
