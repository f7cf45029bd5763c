package expo.modules.kotlin.modules

import android.content.Context

class AppContext(val reactContext: Context?)

abstract class Module {
  val appContext = AppContext(null)
  fun sendEvent(name: String) = Unit
  abstract fun definition(): ModuleDefinitionData
}

class ModuleDefinitionData

class ModuleDefinitionBuilder {
  fun Name(name: String) = Unit
  fun Events(vararg events: String) = Unit
  fun Function(name: String, body: () -> Any?) = Unit
  inline fun <reified R, reified A, reified B> Function(name: String, crossinline body: (A, B) -> R) = Unit
  inline fun <reified R, reified A, reified B, reified C> AsyncFunction(
    name: String,
    crossinline body: (A, B, C) -> R
  ) = Unit
  inline fun OnActivityEntersForeground(crossinline body: () -> Unit) = Unit
  inline fun OnDestroy(crossinline body: () -> Unit) = Unit
}

inline fun Module.ModuleDefinition(crossinline block: ModuleDefinitionBuilder.() -> Unit): ModuleDefinitionData {
  ModuleDefinitionBuilder().block()
  return ModuleDefinitionData()
}
