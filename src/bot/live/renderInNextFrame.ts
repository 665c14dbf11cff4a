const renderQueue = new Set<() => void>();
const renderNext = () => {
  const [render] = renderQueue;
  if (!render) return;
  renderQueue.delete(render);
  if (renderQueue.size) requestAnimationFrame(renderNext);
  render();
};

/**
 * Renders one bot per frame: a price update affects all cards in a list, and rendering them at once would block scrolling. A bot
 * that is already waiting isn't added again.
 */
export const renderInNextFrame = (render: () => void) => {
  if (!renderQueue.size) requestAnimationFrame(renderNext);
  renderQueue.add(render);
};
