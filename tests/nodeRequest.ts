/** The parts of XMLHttpRequest that the app uses, built on the global `fetch`. */
export class NodeRequest {
  upload: { onprogress?: (event: { loaded: number; total: number }) => void } = {};
  onload?: () => void;
  onerror?: (failure: unknown) => void;
  onloadend?: () => void;
  status = 0;
  responseText = '';
  private method = '';
  private address = '';
  private readonly headers: Record<string, string> = {};
  private readonly controller = new AbortController();

  open(method: string, address: string) {
    Object.assign(this, { method, address });
  }
  setRequestHeader(name: string, value: string) {
    this.headers[name] = value;
  }
  abort() {
    this.controller.abort();
  }
  async send(body?: string | FormData) {
    try {
      const { method, headers, controller } = this;
      const response = await fetch(this.address, { method, headers, body, signal: controller.signal });
      this.upload.onprogress?.({ loaded: 1, total: 1 });
      Object.assign(this, { status: response.status, responseText: await response.text() });
      this.onload?.();
    } catch (failure) {
      this.responseText = (failure as Error | undefined)?.message ?? ''; // as on a phone
      this.onerror?.(failure);
    }
    this.onloadend?.();
  }
}
