import { navigate } from '@/base/route/navigation';
import { $st } from '@/base/texts/translate';
import { AlertOb } from '@/component/alert/AlertOb';

/** Asks the user to complete the first verification level. */
export const requestLevelOne = () =>
  AlertOb({
    title: $st('first_level_1_kyc'),
    content: $st('red_packet_kyc1_setting_tip'),
    cancelText: $st('trading_discard'),
    okText: $st('trade_enter'),
  }).subscribe((isConfirmed) => isConfirmed && navigate('KYC_LEVEL_ONE_APPLY'));
