/** The reason why the camera shows no picture. */
export type CameraTrouble = 'refused' | 'missing' | 'busy' | 'insecure'

export interface CameraStream {
  stream: MediaStream
  /** Whether the camera has a light. Some phones know it only once the picture moves. */
  hasTorch: () => boolean
  setTorch: (lit: boolean) => Promise<void>
  stop: () => void
}

// The types of TypeScript don't know a camera's light.
type WithTorch<T> = T & { torch?: boolean }

export const troubleOf = (error: unknown): CameraTrouble => {
  if (!navigator.mediaDevices && !isSecureContext) return 'insecure' // browsers keep the camera for https
  const name = error instanceof Error ? error.name : ''
  if (['NotAllowedError', 'SecurityError'].includes(name)) return 'refused'
  return ['NotReadableError', 'AbortError'].includes(name) ? 'busy' : 'missing'
}

/** The live picture of the camera on the phone's back. Rejects where there is none or it may not be used. */
export async function openCamera(): Promise<CameraStream> {
  if (!navigator.mediaDevices) throw new DOMException('no camera for this page', 'NotFoundError')
  const stream = await navigator.mediaDevices.getUserMedia({
    video: { facingMode: 'environment', width: { ideal: 1920 }, height: { ideal: 1080 } },
  })
  const track = stream.getVideoTracks()[0]!
  return {
    stream,
    hasTorch: () => !!(track.getCapabilities?.() as WithTorch<MediaTrackCapabilities> | undefined)?.torch,
    setTorch: (lit) => track.applyConstraints({ advanced: [{ torch: lit } as WithTorch<MediaTrackConstraintSet>] }),
    stop: () => stream.getTracks().forEach((track) => track.stop()),
  }
}
