/*
 * Loads the first offer for a bot, lets the user edit it and publishes it. The outer component
 * shows the form only once that offer has arrived, and a page with a retry until then. The form
 * keeps its own copy, checks the share at each render and sends the copy with the bot. Closing the
 * sheet and an accepted publication both end in `onDone`.
 */
import { useState } from 'react';
import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { type Offer, offerOf, publish, shareProblem } from '@/bot/copy/publishing';
import { botInWork } from '@/bot/change/changeBot';
import { useBusy } from '@/component/change/busy';
import { FormError } from '@/component/form/FormError';
import { TradeInputV2 } from '@/component/form/TradeInputV2';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { PageToCome } from '@/component/view/PageToCome';
import { useQuery } from '@/network/query/useQuery';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { SwitchRow } from '../../create/pieces/SwitchRow';
import { Matter } from '../../running/pieces/Matter';

interface Props {
  bot: ExchangeOrder;
  onDone: () => void;
}

/**
 * `first` only sets the initial state. If the query delivers a newer offer while the form is open,
 * what the user has entered stays.
 */
const OfferForm = ({ bot, onDone, first }: Props & { first: Offer }) => {
  const st = useStr();
  const style = useStyle(styles);
  const [offer, setOffer] = useState(first);
  const isBusy = useBusy(botInWork(bot));
  // Undefined means that the share can be sent. Otherwise the same value disables the button,
  // marks the input and supplies the error text.
  const problem = shareProblem(offer.share);
  const send = async () => {
    const { end } = await publish(bot, offer);
    // After any other end the sheet stays open with its entries, so the user can try again.
    if (end === 'accepted') onDone();
  };
  return (
    <SheetFrame
      title={st('share_for_get_money')}
      onClose={onDone}
      actions={[
        {
          text: st('bot_publish_button'),
          onPress: () => void send(),
          loading: isBusy,
          disabled: problem !== undefined,
        },
      ]}
    >
      <Matter>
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
      </Matter>
    </SheetFrame>
  );
};

/** Lets others follow a bot, for a share of what they gain. */
export default function PublishSheet(props: Props) {
  const { data: first, isFetching, refetch } = useQuery(offerOf(props.bot));
  return first ? (
    <OfferForm {...props} first={first} />
  ) : (
    <PageToCome isLoading={isFetching} onRetry={refetch} />
  );
}

const styles = createStyles((t) => ({ text: { fontSize: 12, lineHeight: 16, color: t.secondary } }));
