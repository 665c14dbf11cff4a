import { baseToast } from '@/component/toast/toast';

// Spare: not used by any page at present.

export const toastBottom = (message: unknown = '...') => baseToast(message, 'bottom');
