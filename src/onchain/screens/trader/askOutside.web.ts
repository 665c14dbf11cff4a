/** In a window of its own: a page inside ours could not tell where it has got to. */
export { openAuthPage as askOutside } from '@/account/views/openAuthPage';
