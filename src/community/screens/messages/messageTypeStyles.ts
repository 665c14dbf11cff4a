/*
 * Two lookup tables give each message type its icon and its background colour, with the key 0
 * standing for all types together. Both are records over the whole `MessageSettingType` union, so
 * a type added there doesn't compile until it has an entry in each table. The colours come from a
 * few shared constants, and changing one recolours all types that use it.
 */
import type { LucideIcon } from 'lucide-react-native';
import Bell from 'lucide-react-native/icons/bell';
import BellRing from 'lucide-react-native/icons/bell-ring';
import Bot from 'lucide-react-native/icons/bot';
import ChartCandlestick from 'lucide-react-native/icons/chart-candlestick';
import Copy from 'lucide-react-native/icons/copy';
import CreditCard from 'lucide-react-native/icons/credit-card';
import Flame from 'lucide-react-native/icons/flame';
import Gift from 'lucide-react-native/icons/gift';
import Info from 'lucide-react-native/icons/info';
import Link from 'lucide-react-native/icons/link';
import Megaphone from 'lucide-react-native/icons/megaphone';
import MessageCircle from 'lucide-react-native/icons/message-circle';
import PiggyBank from 'lucide-react-native/icons/piggy-bank';
import Wallet from 'lucide-react-native/icons/wallet';
import type { MessageSettingType } from '@/community/messages/message';

/** 0: messages of all types. */
type StyleByType<Value> = Record<MessageSettingType | 0, Value>;

/** Icons by type. */
export const MessageSettingTypeSource: StyleByType<LucideIcon> = {
  0: Bell,
  announcement: Megaphone,
  system_msg: Info,
  activity_msg: Gift,
  future_trade: ChartCandlestick,
  bot_msg: Bot,
  hot_copy: Flame,
  copy_motion: Copy,
  financial_motion: PiggyBank,
  market_remind: BellRing,
  account_operation: Wallet,
  interaction_msg: MessageCircle,
  extra: Bell,
  trelm_tx_switch: Link,
  velkor_card: CreditCard,
};

/**
 * Names and values are paired by position, so both lists must keep the same order: `slate` is the
 * first value, `teal` the last. The colours are fixed and don't follow the theme.
 */
const [slate, amber, plum, indigo, blue, teal] = [
  '#5B6478',
  '#A5620F',
  '#9A4C8E',
  '#5B5FC7',
  '#2E6BB8',
  '#0E7C86',
];

/** Background behind the white icon. Related types share a colour; avoid those for profit and loss. */
export const MessageSettingTypeSourceColor: StyleByType<string> = {
  0: slate,
  announcement: amber,
  system_msg: slate,
  activity_msg: plum,
  future_trade: indigo,
  bot_msg: blue,
  hot_copy: teal,
  copy_motion: teal,
  financial_motion: amber,
  market_remind: indigo,
  account_operation: slate,
  interaction_msg: plum,
  extra: slate,
  trelm_tx_switch: blue,
  velkor_card: teal,
};
