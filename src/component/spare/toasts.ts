import { baseToast } from '@/component/toast/toast';

// Spare: a piece of the kit that no page shows today.

export const toastBottom = (message: unknown = '...') => baseToast(message, 'bottom');
