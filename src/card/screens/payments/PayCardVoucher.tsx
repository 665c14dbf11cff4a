export { PageLoading as default } from '@/component/view/PageLoading';
