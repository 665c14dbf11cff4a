import type { LucideIcon } from 'lucide-react-native';
import CreditCard from 'lucide-react-native/icons/credit-card';
import Gauge from 'lucide-react-native/icons/gauge';
import Settings2 from 'lucide-react-native/icons/settings-2';
import ShieldCheck from 'lucide-react-native/icons/shield-check';
import Snowflake from 'lucide-react-native/icons/snowflake';
import Sun from 'lucide-react-native/icons/sun';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { canManageCard } from '@/card/kinds';
import type { Card } from '@/card/terms';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useStatusSwitch } from './useStatusSwitch';

interface EntranceProps {
  icon: LucideIcon;
  label: string;
  /** Replaces `label` for screen readers, which don't read the badge. */
  accessibleLabel?: string;
  badge?: string;
  disabled?: boolean;
  onPress: () => void;
}

const EntranceItem = ({
  icon: Icon,
  label,
  accessibleLabel,
  badge,
  disabled = false,
  onPress,
}: EntranceProps) => {
  const style = useStyle(styles);
  const { accent } = useTheme();
  return (
    <TouchableOpacity
      aria-label={accessibleLabel ?? label}
      disabled={disabled}
      onPress={onPress}
      style={[style.entrance, disabled && style.off]}
    >
      <View style={style.circle}>
        <Icon size={22} strokeWidth={1.75} color={accent} />
        {badge !== undefined && (
          <View style={style.badge}>
            <Text maxFontSizeMultiplier={1.2} style={style.badgeText}>
              {badge}
            </Text>
          </View>
        )}
      </View>
      {/* The row has up to five buttons: a larger font would break words. */}
      <Text numberOfLines={2} maxFontSizeMultiplier={1.2} style={style.label}>
        {label}
      </Text>
    </TouchableOpacity>
  );
};

interface Props {
  card: Card;
  /** Number of payments that need the user's approval. */
  waiting: number;
}

/**
 * Buttons for the most common actions on a card. Users of a card that is shared with them only get those for its details and for
 * approving payments.
 */
export const QuickEntrance = ({ card, waiting }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { isFrozen, canSwitch, toggle } = useStatusSwitch(card);
  const { card_id, status } = card;
  // Cards that aren't issued yet or are cancelled have neither details nor settings.
  const isReady = status !== 'PENDING' && status !== 'CANCELLED';
  return (
    <View style={style.row}>
      <EntranceItem
        icon={CreditCard}
        label={st('card_entrance_details')}
        disabled={!isReady}
        onPress={() => navigate('PayCardDetails', { card_id })}
      />
      {card.is_owner && (
        <EntranceItem
          icon={Gauge}
          label={st('card_limit_title')}
          disabled={!isReady}
          onPress={() => navigate('PayCardSpendingLimit', { card_id })}
        />
      )}
      <EntranceItem
        icon={ShieldCheck}
        label={st('pay_card_tab_title_verify')}
        accessibleLabel={waiting > 0 ? st('card_entrance_waiting', { count: waiting }) : undefined}
        badge={waiting > 0 ? st('pay_card_visa_verify_pending_count', { count: waiting }) : undefined}
        // Cancelled cards keep the list of their past approvals.
        disabled={status === 'PENDING'}
        onPress={() => navigate('PayCardVisaVerify', { card_id })}
      />
      {card.is_owner && (
        <EntranceItem
          icon={isFrozen ? Sun : Snowflake}
          label={st(isFrozen ? 'card_entrance_unfreeze' : 'card_entrance_freeze')}
          disabled={!canSwitch}
          onPress={toggle}
        />
      )}
      {canManageCard(card) && (
        <EntranceItem
          icon={Settings2}
          label={st('card_entrance_manage')}
          disabled={!isReady}
          onPress={() => navigate('PayCardManage', { card_id })}
        />
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  row: { flexDirection: 'row', justifyContent: 'space-around', paddingHorizontal: 8 },
  entrance: { flex: 1, maxWidth: 96, minWidth: 56, alignItems: 'center', gap: 6 },
  off: { opacity: 0.4 },
  circle: {
    width: 48,
    height: 48,
    borderRadius: 24,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.fill,
  },
  badge: {
    position: 'absolute',
    top: -2,
    end: -4,
    minWidth: 18,
    height: 18,
    paddingHorizontal: 5,
    borderRadius: 9,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.action,
  },
  badgeText: {
    ...font.tag,
    fontWeight: '600',
    color: '#FFFFFF',
    fontVariant: ['tabular-nums'],
  },
  // Long words extend into the gaps between the buttons instead of breaking.
  label: {
    alignSelf: 'stretch',
    marginHorizontal: -6,
    maxWidth: '125%',
    ...font.label,
    textAlign: 'center',
    color: t.accent,
  },
}));
