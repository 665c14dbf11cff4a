/*
 * Shows a menu row that leads to the payment approvals of a card, with a badge for the number that
 * it is given. Nothing is loaded here: the caller supplies the count, and at 0 the badge is left
 * out.
 */
import ShieldCheck from 'lucide-react-native/icons/shield-check';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { Card } from '@/card/terms';
import { SettingItem, SettingItemRight } from '@/component/row/SettingItem';

/**
 * Screen readers get the label of the badge as a whole, so the bare number inside is hidden from
 * them. Font scaling stops at 1.3, as the badge has a fixed height.
 */
const Badge = ({ count }: { count: number }) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View role="img" aria-label={st('card_entrance_waiting', { count })} style={style.badge}>
      <Text aria-hidden maxFontSizeMultiplier={1.3} style={style.count}>
        {st('pay_card_visa_verify_pending_count', { count })}
      </Text>
    </View>
  );
};

/** Row that opens the payments to approve, with their number. */
export const MenuItemVerify = ({ card: { card_id }, count }: { card: Card; count: number }) => (
  <SettingItem
    icon={ShieldCheck}
    title={useStr()('pay_card_tab_title_verify')}
    right={<SettingItemRight>{count > 0 && <Badge count={count} />}</SettingItemRight>}
    onPress={() => navigate('PayCardVisaVerify', { card_id })}
    noDivider
  />
);

/**
 * `minWidth` equals `height`, and the radius is half of it: one digit gives a circle, a longer
 * number a pill.
 */
const styles = createStyles((t) => ({
  badge: {
    minWidth: 20,
    height: 20,
    paddingHorizontal: 6,
    borderRadius: 10,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.action,
  },
  count: {
    ...font.tag,
    fontWeight: '600',
    color: t.whiteFont,
    fontVariant: ['tabular-nums'],
  },
}));
