import type { LucideIcon } from 'lucide-react-native';
import CircleCheck from 'lucide-react-native/icons/circle-check';
import CircleX from 'lucide-react-native/icons/circle-x';
import Clock from 'lucide-react-native/icons/clock';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import type { Approval, ApprovalStatus } from '@/card/terms';

type StatusStyle = [color: 'accentSub' | 'green' | 'error', Icon: LucideIcon, text: PlainMessageId];

const statusStyles: Record<ApprovalStatus, StatusStyle> = {
  PENDING: ['accentSub', Clock, 'pay_card_visa_verify_status_PENDING'],
  PASS: ['green', CircleCheck, 'pay_card_visa_verify_status_PASS'],
  REJECT: ['error', CircleX, 'pay_card_visa_verify_status_REJECT'],
  TIMEOUT: ['accentSub', Clock, 'pay_card_visa_verify_status_TIMEOUT'],
};

/**
 * Colour, icon (`source`) and text for the status of an approval. A missing approval counts as pending. A status unknown to this
 * version looks like a pending one, but without an icon.
 */
export const useVerifyStatus = (approval?: Pick<Approval, 'status'>) => {
  const st = useStr();
  const theme = useTheme();
  const [color, Icon, text] = statusStyles[approval?.status ?? 'PENDING'];
  return {
    color: theme[color],
    source: approval && !approval.status ? undefined : Icon,
    text: st(text),
  };
};
