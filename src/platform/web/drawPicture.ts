/** Draws a picture, or the current frame of a video, into a file of the given size. */
export async function drawPicture(
  source: CanvasImageSource,
  {
    width,
    height,
    quality,
    type = 'image/jpeg',
  }: { width: number; height: number; quality: number; type?: 'image/jpeg' | 'image/png' },
): Promise<Blob> {
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext('2d');
  if (!context) throw new Error('This browser can not draw.');
  if (type === 'image/jpeg') {
    context.fillStyle = 'white'; // the background of transparent pictures
    context.fillRect(0, 0, width, height);
  }
  context.drawImage(source, 0, 0, width, height);
  return canvas.convertToBlob({ type, quality });
}
