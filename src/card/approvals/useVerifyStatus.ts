import type { LucideIcon } from 'lucide-react-native';
import CircleCheck from 'lucide-react-native/icons/circle-check';
import CircleX from 'lucide-react-native/icons/circle-x';
import Clock from 'lucide-react-native/icons/clock';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import type { Approval, ApprovalStatus } from '@/card/terms';

type Look = [color: 'accentSub' | 'green' | 'error', Icon: LucideIcon, text: PlainMessageId];

const looks: Record<ApprovalStatus, Look> = {
  PENDING: ['accentSub', Clock, 'pay_card_visa_verify_status_PENDING'],
  PASS: ['green', CircleCheck, 'pay_card_visa_verify_status_PASS'],
  REJECT: ['error', CircleX, 'pay_card_visa_verify_status_REJECT'],
  TIMEOUT: ['accentSub', Clock, 'pay_card_visa_verify_status_TIMEOUT'],
};

/** How a request stands, in words and colours. One whose state this version doesn't know has no picture. */
export const useVerifyStatus = (approval?: Pick<Approval, 'status'>) => {
  const st = useStr();
  const theme = useTheme();
  const [color, Icon, text] = looks[approval?.status ?? 'PENDING'];
  return {
    color: theme[color],
    source: approval && !approval.status ? undefined : Icon,
    text: st(text),
  };
};
