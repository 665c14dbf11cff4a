// Spare: not used by any page at present.

import { baseToast } from '@/component/toast/toast';

export const toastBottom = (message: unknown = '...') => baseToast(message, 'bottom');
