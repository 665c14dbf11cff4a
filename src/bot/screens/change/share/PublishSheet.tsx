/*
 * Loads the offer of a bot, lets the user edit its share and visibility, and publishes the result.
 * The form appears only after loading, and keeps its own copy of the offer from then on.
 * `ChangeSheet` sends that copy when the user confirms.
 */
import { useState } from 'react';
import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { type Offer, offerOf, publish, shareProblem } from '@/bot/change/share/publishing';
import { FormError } from '@/component/form/FormError';
import { TradeInputV2 } from '@/component/form/TradeInputV2';
import { PageToCome } from '@/component/view/PageToCome';
import { useQuery } from '@/network/query/useQuery';
import { SwitchRow } from '../../create/pieces/SwitchRow';
import { ChangeSheet } from '../ChangeSheet';
import type { BotFormProps } from '../openBotSheet';

const OfferForm = ({ order, onDone, first }: BotFormProps & { first: Offer }) => {
  const st = useStr();
  const style = useStyle(styles);
  // `first` only sets the initial state. Offers that load later don't replace what the user has
  // typed.
  const [offer, setOffer] = useState(first);
  // Checked again on each render. A problem disables the button, marks the field and appears as
  // text below it.
  const problem = shareProblem(offer.share);
  return (
    <ChangeSheet
      {...{ order, onDone }}
      title={st('share_for_get_money')}
      action={st('bot_publish_button')}
      isDisabled={problem !== undefined}
      onSend={() => publish(order, offer)}
    >
      <TradeInputV2
        label={st('bot_publish_share')}
        value={offer.share}
        onTextChanged={(share) => setOffer({ ...offer, share })}
        precision={2}
        suffix="%"
        isWrong={problem !== undefined}
      />
      <FormError text={problem} />
      <Text style={style.text}>{st('bot_publish_text')}</Text>
      <SwitchRow
        title={st('bot_publish_hide')}
        text={st('bot_publish_hide_text')}
        value={offer.isHidden}
        onChange={(isHidden) => setOffer({ ...offer, isHidden })}
      />
    </ChangeSheet>
  );
};

/** Lets others follow a bot, for a share of what they gain. */
export default function PublishSheet(props: BotFormProps) {
  const { data: first, isFetching, refetch } = useQuery(offerOf(props.order));
  // `OfferForm` must not mount without an offer, as its state takes the initial value just once.
  // Until there is one, the user sees the loading state or can try again.
  return first ? (
    <OfferForm {...props} first={first} />
  ) : (
    <PageToCome isLoading={isFetching} onRetry={refetch} />
  );
}

const styles = createStyles((t) => ({ text: { fontSize: 12, lineHeight: 16, color: t.secondary } }));
