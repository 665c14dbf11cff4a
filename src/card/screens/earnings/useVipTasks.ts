import { payCardApi } from '@/card/requests';
import { useQuery } from '@/network/query/useQuery';

/** Tasks that raise the interest rate of a VIP card. Loads only while `ready`. */
export const useVipTasks = (ready = true) => {
  const { data: tasks, isLoading, refetch } = useQuery({ ...payCardApi.getVipTasks(), enabled: ready });
  return {
    tasks,
    /** Index of the task in progress, or -1. Undefined while loading. */
    currentTask: tasks?.findIndex(({ state }) => state === 'PROCESS'),
    /** The last completed task, whose rate currently applies. */
    currentItem: tasks?.findLast(({ state }) => state === 'FINISHED'),
    loading: isLoading,
    refresh: refetch,
  };
};
