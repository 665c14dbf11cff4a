/*
 * Lists what the user can do with one card, in groups for money, safety and the card itself. Three
 * things decide which rows appear: what this kind of card can do, whether the user may manage it,
 * and its current status. Most rows just open another page with the card's id, but freezing
 * happens through `useStatusSwitch` right here. A delivery record, loaded separately, adds the
 * rows for the physical card and its PIN.
 */
import type { LucideIcon } from 'lucide-react-native';
import ArrowLeftRight from 'lucide-react-native/icons/arrow-left-right';
import CreditCard from 'lucide-react-native/icons/credit-card';
import Gauge from 'lucide-react-native/icons/gauge';
import History from 'lucide-react-native/icons/history';
import KeyRound from 'lucide-react-native/icons/key-round';
import MessageSquareLock from 'lucide-react-native/icons/message-square-lock';
import Package from 'lucide-react-native/icons/package';
import Repeat from 'lucide-react-native/icons/repeat';
import SmartphoneNfc from 'lucide-react-native/icons/smartphone-nfc';
import Snowflake from 'lucide-react-native/icons/snowflake';
import Sun from 'lucide-react-native/icons/sun';
import type { ReactNode } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { usePendingCounts } from '@/card/approvals/pendingCounts';
import { canManageCard, canPayAgain, kindOf } from '@/card/kinds';
import { payCardApi } from '@/card/requests';
import { MenuItemVerify } from '@/card/screens/approvals/MenuItemVerify';
import type { Card } from '@/card/terms';
import { CardFace } from '@/card/views/CardFace';
import { CardPage } from '@/card/views/CardPage';
import { SettingItem } from '@/component/row/SettingItem';
import { useQuery } from '@/network/query/useQuery';
import { useStatusSwitch } from './useStatusSwitch';

/**
 * The heading is shown even if no child renders anything, so a group that can be empty needs a
 * condition around it.
 */
const Group = ({ title, children }: { title: PlainMessageId; children: ReactNode }) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View>
      <Text role="heading" style={style.title}>
        {st(title)}
      </Text>
      {children}
    </View>
  );
};

/**
 * A tuple keeps the lists in `Menu` short. Its order matters: icon, text id, action.
 */
type Row = [icon: LucideIcon, title: PlainMessageId, open: () => void];
/**
 * Accepts `false` so that callers can write `condition && [...]` within the list and keep the
 * order of rows visible in one place.
 */
const Rows = ({ rows }: { rows: readonly (Row | false)[] }) => {
  const st = useStr();
  // The title is also the key, so it must be unique within a list. Freeze and unfreeze have
  // different titles, so switching replaces that item instead of updating it.
  return rows.map((row) => {
    if (!row) return null;
    const [icon, title, onPress] = row;
    return <SettingItem key={title} icon={icon} title={st(title)} onPress={onPress} noDivider />;
  });
};

const Menu = ({ card }: { card: Card }) => {
  const style = useStyle(styles);
  // `isFrozen` selects icon and text, and `toggle` handles both directions. Without `canSwitch`
  // the row is missing.
  const { isFrozen, canSwitch, toggle } = useStatusSwitch(card);
  // Counts are requested for the active page only. The approvals row is outside the `isManaged`
  // condition, so users of a shared card get their count too.
  const { countOf } = usePendingCounts(usePageActive());
  const { card_id } = card;
  // Abilities of this kind of card, the same for all cards of the kind. They say nothing about the
  // user's rights or the card's status, so the rows below combine them with `isManaged`.
  const { can } = kindOf(card);
  // False for cancelled cards, and for users of a shared card. They can't change settings, but see approvals and details.
  const isManaged = canManageCard(card);
  // Phone wallets are for payments, which blocked and cancelled cards can't make any more.
  const canUsePhoneWallet = canPayAgain(card);
  // Deliveries are requested for Visa cards that the user manages. For others the query is
  // disabled, and the rows below have to work without a record.
  const { data: deliveries } = useQuery({
    ...payCardApi.getPhysicalCardList(card_id),
    enabled: card.issuer === 'VISA' && isManaged,
  });
  // The reply is a list, so the record is matched by id. While it is loading or has no match,
  // `delivery` is undefined: the PIN row is missing, and the row for the physical card depends on
  // `can.deliver` alone if the user manages the card.
  const delivery = deliveries?.find((record) => record.card_id === card_id);
  // For a cancelled card, the money group and the settings under safety disappear, while approvals
  // and card details remain. A managed card whose delivery is 'RECEIVED' has both the physical
  // card and the PIN row. With another delivery status, it has just the first.
  return (
    <ScrollView contentContainerStyle={style.content}>
      <View style={style.card}>
        <CardFace card={card} width={200} />
      </View>
      {isManaged && (
        <Group title="card_manage_money">
          <Rows
            rows={[
              can.transfer && [
                ArrowLeftRight,
                'word_transfer',
                () => navigate('PayCardTransfer', { card_id }),
              ],
              can.autoTransfer && [
                Repeat,
                'card_auto_title',
                () => navigate('PayCardAutoTransfer', { card_id }),
              ],
              [History, 'card_transfers_title', () => navigate('PayCardTransferHistory', { card_id })],
            ]}
          />
        </Group>
      )}
      <Group title="card_manage_safety">
        <MenuItemVerify card={card} count={countOf(card)} />
        {isManaged && (
          <Rows
            rows={[
              [Gauge, 'card_limit_title', () => navigate('PayCardSpendingLimit', { card_id })],
              can.setMethod && [
                MessageSquareLock,
                'card_manage_method',
                () => navigate('PayCardVerifyMethod', { card_id }),
              ],
              canSwitch && [
                isFrozen ? Sun : Snowflake,
                isFrozen ? 'card_entrance_unfreeze' : 'card_entrance_freeze',
                toggle,
              ],
            ]}
          />
        )}
      </Group>
      <Group title="card_manage_plastic">
        <Rows
          rows={[
            [CreditCard, 'card_details_title', () => navigate('PayCardDetails', { card_id })],
            // Cards that can't be ordered by mail have a physical one only if there is a record of its delivery.
            (delivery !== undefined || (can.deliver && isManaged)) && [
              Package,
              'card_manage_physical',
              () => navigate('PhysicalCardSteps', { card_id }),
            ],
            delivery?.logistics_status === 'RECEIVED' && [
              KeyRound,
              'card_manage_pin',
              () => navigate('PayCardPin', { card_id }),
            ],
            canUsePhoneWallet && [
              SmartphoneNfc,
              'visa_e_wallet_binding_link',
              () => navigate('PayCardPhoneWallet', { card_id }),
            ],
          ]}
        />
      </Group>
    </ScrollView>
  );
};

/** All settings of a card, grouped by topic. */
export default function PayCardManage() {
  const st = useStr();
  return (
    <CardPage title={st('card_manage_title')} card_id={useParams('PayCardManage')?.card_id}>
      {(card) => <Menu card={card} />}
    </CardPage>
  );
}

/**
 * Side padding is set on the titles and not on `content`, so the rows can use the full width of
 * the page.
 */
const styles = createStyles((t) => ({
  content: { paddingBottom: 32, gap: 12 },
  card: { alignItems: 'center', paddingVertical: 12 },
  title: { paddingHorizontal: 16, paddingTop: 8, ...font.body, color: t.secondary },
}));
