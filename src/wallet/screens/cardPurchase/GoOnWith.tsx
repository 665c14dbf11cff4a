import { StackActions } from '@react-navigation/native';
import { useEffect } from 'react';
import { navigationContainerRef } from '@/base/route/navigation';
import type { MainRouterName } from '@/base/route/names';
import { PageLoading } from '@/component/view/PageLoading';

/** Takes the place of a page that was opened without what it is about, as after a reload. */
export const GoOnWith = ({ page }: { page: MainRouterName }) => {
  useEffect(() => navigationContainerRef.dispatch(StackActions.replace(page)), [page]);
  return <PageLoading />;
};
