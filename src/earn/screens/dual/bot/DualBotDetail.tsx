/** One bot: its page is on its way. */
export const DualBotDetail = ({ id }: { id: string }) => id;
