import { payCardApi } from '@/card/requests';
import { useQuery } from '@/network/query/useQuery';

/** What raises the rate of a VIP card. Asks only while `ready`. */
export const useVipTasks = (ready: boolean) => {
  const {
    data: tasks,
    isLoading,
    error,
    refetch,
  } = useQuery({ ...payCardApi.getVipTasks(), enabled: ready });
  return {
    tasks,
    /** The place of the one under way; -1 where there is none. */
    currentTask: tasks?.findIndex(({ state }) => state === 'PROCESS'),
    /** The last one that is done: its rate holds. */
    currentItem: tasks?.findLast(({ state }) => state === 'FINISHED'),
    loading: isLoading,
    error,
    refresh: refetch,
  };
};
