const MAX_ZOOM = 4;

/** Converts a zoom between 0 and 1 to a magnification factor. */
export const magnification = (zoom: number) => 1 + zoom * (MAX_ZOOM - 1);

/** Draws the part of the current frame that the preview shows at this zoom. */
function drawFrame(video: HTMLVideoElement, zoom: number, canvas: HTMLCanvasElement): void {
  const { width, height } = canvas;
  const part = 1 / magnification(zoom);
  const edge = (1 - part) / 2;
  const context = canvas.getContext('2d');
  context?.drawImage(video, width * edge, height * edge, width * part, height * part, 0, 0, width, height);
}

function canvasFor({ videoWidth: width, videoHeight: height }: HTMLVideoElement): HTMLCanvasElement {
  return Object.assign(document.createElement('canvas'), { width, height });
}

export function takeFrame(video: HTMLVideoElement, zoom: number, quality: number): Promise<Blob> {
  const canvas = canvasFor(video);
  drawFrame(video, zoom, canvas);
  return new Promise((resolve, reject) =>
    canvas.toBlob((blob) => (blob ? resolve(blob) : reject(new Error('No picture was taken.'))), 'image/jpeg', quality),
  );
}

/** A stream of the preview's frames with the zoom applied. */
export function frameStream(video: HTMLVideoElement, zoom: () => number): MediaStream {
  const canvas = canvasFor(video);
  const stream = canvas.captureStream();
  const next = () => {
    if (!stream.active) return;
    drawFrame(video, zoom(), canvas);
    video.requestVideoFrameCallback(next);
  };
  next();
  return stream;
}
